import { useEffect } from 'react'
import { SelectInput, type SelectInputProps } from '../inputs/SelectInput'
import type { SelectableItem } from '../lists/SelectableItem'
import { useFormField, type FormFieldProps } from './useFormField'
import { usePagedItems } from './usePagedItems'

type OwnProps = 'items' | 'selectedItem' | 'onSelect' | 'onClear' | 'onSearch' | 'searchValue' | 'isLoading'

export interface PagedSelectFieldProps
  extends FormFieldProps<SelectableItem | null>, Omit<SelectInputProps, 'name' | 'onLoadMore' | OwnProps> {
  onFetch?: (search: string) => Promise<readonly SelectableItem[]>
  /** Gives the items that follow, as long as `canLoadMore` says that there are any. */
  onInfiniteLoadMore?: (search: string) => Promise<readonly SelectableItem[]>
  hasSearch?: boolean
  /** Shows no choice, although the form may have one. */
  disableSelectedValue?: boolean
}

/** One choice of a list that a server gives; the form keeps the chosen item itself. */
export function PagedSelectField(props: PagedSelectFieldProps) {
  const {
    setFieldValue,
    onFetch,
    onInfiniteLoadMore,
    hasSearch = true,
    disableSelectedValue,
    ...input
  } = props
  const { value, error, change } = useFormField({ name: input.name, setFieldValue })
  const { items, isLoading, search, fetch, fetchMore } = usePagedItems(onFetch, onInfiniteLoadMore)

  useEffect(() => {
    void fetch()
    // Only when the field comes.
    // oxlint-disable-next-line react/exhaustive-deps
  }, [])

  return (
    <SelectInput
      {...input}
      {...{ items, isLoading }}
      errorMessage={input.errorMessage ?? error}
      selectedItem={disableSelectedValue ? undefined : value}
      onSelect={change}
      onClear={() => change(null)}
      onSearch={hasSearch ? fetch : undefined}
      searchValue={search}
      onLoadMore={fetchMore}
      onFocusChange={(isFocused) => {
        // Without any the server may not have answered.
        if (isFocused && (!hasSearch || (items.length === 0 && !isLoading))) void fetch()
        input.onFocusChange?.(isFocused)
      }}
    />
  )
}
