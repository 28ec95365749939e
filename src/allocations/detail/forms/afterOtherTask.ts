import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { DialogStore } from '#/state/stores/DialogStore'
import { isSameTaskFormResult } from '../../operations/formResults'

/** Opens a result at once, or asks first when it belongs to another task. `question` is a translation key. */
export function afterOtherTask(
  allocation: LegacyAllocation,
  result: FormResult,
  question: string,
  open: () => void,
): void {
  if (isSameTaskFormResult(allocation, result)) open()
  else
    void DialogStore.open({
      title: 'forms.notMyTask',
      body: question,
      hasCancel: true,
      onSuccessClick: open,
    })
}
