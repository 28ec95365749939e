import { observer } from 'mobx-react-lite'
import { ChoiceInput } from './ChoiceInput'
import { choose, findChoices, type ChoiceType } from './choices'
import type { FormPart } from './formProps'
import { newDefaultActivityRow, type ChosenRecord } from './timesheetValues'

const labels = { client: 'Client', project: 'Project', task: 'Task', asset: 'Asset' } as const

/** Whom and what a timesheet without an order is about. */
export const EntityChoices = observer(function EntityChoices({ values, change, track }: FormPart) {
  const [asset] = values.assets
  const chosen: Record<ChoiceType, ChosenRecord | null> = {
    client: values.client,
    project: values.project,
    task: values.task,
    asset: asset ? { id: Number(asset.id), name: asset.label ?? '' } : null,
  }

  const take = async (type: ChoiceType, record: ChosenRecord | null) => {
    if (record) track(`Add ${labels[type]}`)
    const changes = choose(type, record)
    change(changes)
    if (!('project' in changes) || values.hasOwnActivities) return
    const { activity } = await newDefaultActivityRow(changes.project?.id)
    change((now) =>
      now.hasOwnActivities || now.project?.id !== changes.project?.id
        ? {}
        : { activities: now.activities.slice(0, 1).map((row) => ({ ...row, activity })) },
    )
  }
  return (Object.keys(labels) as ChoiceType[]).map((type) => (
    <ChoiceInput
      key={type}
      label={labels[type]}
      value={chosen[type]}
      isDisabled={type === 'project' && !values.client}
      find={(search) => findChoices(type, search, values)}
      onChange={(record) => void take(type, record)}
    />
  ))
})
