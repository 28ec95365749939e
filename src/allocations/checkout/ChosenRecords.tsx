import { CheckboxList } from '#/components/classic/CheckboxList'
import { useFormField } from '#/components/classic/fields/useFormField'

interface ChosenRecordsProps {
  /** Of the form's list of ids. */
  name: string
  records: readonly { id: number; name: string }[]
  isLoading?: boolean
}

/** Records to tick, whose ids the form holds. */
export function ChosenRecords({ name, records, isLoading = false }: ChosenRecordsProps) {
  const { value, change } = useFormField<readonly number[]>({ name })
  const chosen = value ?? []
  return (
    <CheckboxList
      items={records.map((record) => ({
        value: record.id,
        text: record.name,
        isChecked: chosen.includes(record.id),
      }))}
      loadingRowsCount={isLoading ? 3 : 0}
      checkedValuesAdded={({ value: id }) => change([...chosen, id])}
      checkedValuesRemoved={({ value: id }) => change(chosen.filter((other) => other !== id))}
    />
  )
}
