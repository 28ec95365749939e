import { useEffect } from 'react'
import { allRowsLimit } from '#/data/queryapi/fetching/ListQueryParams'
import { useLazyFetch } from '#/data/queryapi/fetching/useLazyFetch'
import { getAllowanceList } from '#/data/queryapi/reads'
import { ChosenRecords } from './ChosenRecords'

export function AllowanceChoices() {
  const [load, { data, isLoading }] = useLazyFetch(getAllowanceList)
  useEffect(() => void load({ orderBySortOrder: true, limit: allRowsLimit }), [load])
  return <ChosenRecords name="allowances" records={data} isLoading={isLoading} />
}
