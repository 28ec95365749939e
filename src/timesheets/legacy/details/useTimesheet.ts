import { useCallback, useState } from 'react'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getTimesheet } from '#/data/queryapi/reads'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { currentId } from '#/offline/adoptedIds'

/**
 * The timesheet of a page, as it stands when its observer looks; null when there is none, or it can't be had. One that is
 * sent meanwhile stays on the page, though its address changes.
 */
export function useTimesheet(
  id: string,
  isSupervisor: boolean,
  isNewest = false,
): LegacyTimesheet | null | undefined {
  const [firstId] = useState(id)
  const read = useCallback(
    (wanted: EntityId) => getTimesheet(wanted, isSupervisor, isNewest),
    [isSupervisor, isNewest],
  )
  const found = useRecord(read, firstId)
  return found && (DataStore.timesheets.get(currentId(found.id)) ?? found)
}
