import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { usePagedItems } from '#/components/classic/fields/usePagedItems'

interface Named {
  id: number
  name: string
}

interface ChoiceInputProps<Row extends Named> {
  /** A translation key. */
  label: string
  value: Row | null
  find: (search: string) => Promise<readonly Row[]>
  onChange: (record: Row | null) => void
  isDisabled?: boolean
}

const toItem = ({ id, name }: Named) => ({ value: id, primary: name })

/** One record of a list that is searched. */
export function ChoiceInput<Row extends Named>(props: ChoiceInputProps<Row>) {
  const { label, value, find, onChange, isDisabled } = props
  const { items, isLoading, search, fetch } = usePagedItems(find, undefined)
  return (
    <SelectInput
      {...{ label, isDisabled, isLoading }}
      items={items.map(toItem)}
      selectedItem={value && toItem(value)}
      onSelect={(item) => {
        const chosen = items.find(({ id }) => id === item.value)
        if (chosen) onChange(chosen)
      }}
      onClear={() => onChange(null)}
      onSearch={(text) => void fetch(text)}
      searchValue={search}
      // What can be chosen depends on what was chosen before.
      onFocusChange={(isFocused) => isFocused && void fetch('')}
    />
  )
}
