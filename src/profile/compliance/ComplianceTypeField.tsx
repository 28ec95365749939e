import { useState } from 'react'
import { useFormField } from '#/components/classic/fields/useFormField'
import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { t } from '#/foundation/texts/translator'
import { complianceKinds } from './complianceKinds'
import type { ComplianceType } from '#/components/classic/compliance/ComplianceCardList'
import { toChoice, type ComplianceChoice } from './complianceValues'

/** The kinds that the worker does not have yet. */
export function ComplianceTypeField({ complianceType }: { complianceType: ComplianceType }) {
  const { typeLabel, getMissing } = complianceKinds[complianceType]
  const { value, error, change } = useFormField<ComplianceChoice | null>({ name: 'compliance' })
  const [search, setSearch] = useState('')
  const list = usePagedFetch(search, (page) =>
    getMissing({ name: search, extra: true, ...(page > 0 && { page, limit: queryApiPageSize }) }),
  )
  return (
    <SelectInput
      name="compliance"
      label={typeLabel}
      items={list.nodes.map(toChoice)}
      isLoading={list.isLoading}
      errorMessage={error ?? (list.hasFailed ? t('LooksLikeSomething') : undefined)}
      selectedItem={value}
      onSelect={(chosen) => change(chosen as ComplianceChoice)}
      onClear={() => change(null)}
      onSearch={setSearch}
      searchValue={search}
      onLoadMore={list.loadMore}
      canLoadMore={list.hasMore}
    />
  )
}
