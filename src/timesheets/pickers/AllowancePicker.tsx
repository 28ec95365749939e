import { IonButton, IonList } from '@ionic/react'
import { useState } from 'react'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
import { PagedRows } from '#/components/kit/PagedRows'
import { PickerFrame } from '#/components/kit/PickerFrame'
import { ReadOnlyRows } from '#/components/kit/ReadOnlyRows'
import { Sheet } from '#/components/kit/Sheet'
import { usePagedList } from '#/components/kit/usePagedList'
import { getAllowances, type TimesheetFragment } from '#/data/dashboard/documents'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { useOpenSheet } from '../editor/openSheets'
import { SectionButton, SectionButtons } from '../editor/SectionButtons'

type Allowance = NonNullable<TimesheetFragment['allowances']>[number]

interface AllowancePickerProps {
  allowances: readonly Allowance[]
  onSave: (allowances: Allowance[]) => void
}

/** What is claimed beside the hours, and the way to change it. */
export function AllowancePicker({ allowances, onSave }: AllowancePickerProps) {
  const [isOpen, setOpen] = useState(false)
  useOpenSheet(isOpen)
  const toast = useToast()
  const close = () => setOpen(false)
  const hasSome = allowances.length > 0
  return (
    <>
      {hasSome && (
        <ReadOnlyRows header={t('Allowances')} rows={allowances.map(({ name }) => ({ value: name }))} />
      )}
      <SectionButtons>
        <SectionButton
          text={hasSome ? t('timesheet.editAllowances') : `+ ${t('timesheet.addAllowances')}`}
          onClick={() => setOpen(true)}
        />
      </SectionButtons>
      <Sheet isOpen={isOpen} onClose={close}>
        <AllowanceSelectModal
          initial={allowances}
          onBack={close}
          onSave={(chosen) => {
            onSave(chosen)
            close()
            toast.success(t(`timesheet.toast.${hasSome ? 'allowancesChangesSaved' : 'allowancesAdded'}`))
          }}
        />
      </Sheet>
    </>
  )
}

interface AllowanceSelectModalProps {
  initial: readonly Allowance[]
  onSave: (allowances: Allowance[]) => void
  onBack: () => void
}

function AllowanceSelectModal({ initial, onSave, onBack }: AllowanceSelectModalProps) {
  const [chosen, setChosen] = useState([...initial])
  const [search, setSearch] = useState('')
  const list = usePagedList(getAllowances, { search }, (data) => data.allowances)
  const isChosen = ({ id }: { id: string }) => chosen.some((allowance) => allowance.id === id)
  const hadSome = initial.length > 0
  return (
    <PickerFrame
      viewContext="modal"
      title={hadSome ? t('timesheet.editAllowances') : t('timesheet.addAllowances')}
      onBack={onBack}
      actions={
        <IonButton
          fill="solid"
          color="primary"
          onClick={() => (hadSome || chosen.length > 0 ? onSave(chosen) : onBack())}
        >
          {t('timesheet.apply')}
        </IonButton>
      }
      searchPlaceholder={t('timesheet.allowances.searchPlaceholder')}
      onSearch={setSearch}
    >
      <PagedRows
        list={list}
        errorMessage={t('timesheet.allowances.error')}
        emptyMessage={t('timesheet.allowances.notFound')}
      >
        <IonList>
          {list.nodes.map((allowance) => (
            <ChoiceItem
              key={allowance.id}
              isChosen={isChosen(allowance)}
              onClick={() => {
                const { __typename, id, name, allowanceId } = allowance
                const others = chosen.filter((other) => other.id !== id)
                setChosen(isChosen(allowance) ? others : [{ __typename, id, name, allowanceId }, ...chosen])
              }}
            >
              {allowance.name}
            </ChoiceItem>
          ))}
        </IonList>
      </PagedRows>
    </PickerFrame>
  )
}
