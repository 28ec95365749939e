import type { TypedDocumentNode } from '@apollo/client'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type ActivityTimeInput,
  type AllowanceFragment,
  type AssetTimeFragment,
  type AssetTimeInput,
  type DigitalDocketFragment,
  fragments,
  type TimesheetAllowanceInput,
  type WorkerRoleFragment,
} from '#/data/dashboard/documents'
import { decodeEntityId } from '#/offline/queue/lookups'
import { encodeGlobalId } from '#/util/globalId'
import { makeLocalOnlyId, randomLocalNumber } from '#/util/localIds'
import { makeBreak } from './breaks'
import { makeLabour, type TimesheetEntry } from './entries'

/**
 * What something sent names. Right after a start the device may know no more of it than its id: then it has no name until
 * its list is read, but it is not lost.
 */
const named = <Data extends { __typename: string }>(
  key: string | number,
  fragmentName: string,
  fragment: TypedDocumentNode<Data, Record<string, never>>,
  unknown: Data,
): Data =>
  dashboardCache().readFragment({ id: cacheId(unknown.__typename, key), fragment, fragmentName }) ?? unknown

/**
 * Both forms are needed: the data carries the key in a field such as allowanceId beside the global
 * id, and the cache lookups use one or the other, depending on the type.
 */
const idsOf = (typeName: string, given: string | number) => {
  const key = decodeEntityId(String(given))
  return { key, id: encodeGlobalId(typeName, key)! }
}

export function toWorkerRole(given: string | number): WorkerRoleFragment {
  const { key, id } = idsOf('WorkerRole', given)
  const unknown = { __typename: 'WorkerRole', id, workerRoleId: key, name: null, requirements: null } as const
  return named(key, 'workerRole', fragments.workerRole, unknown)
}

export function toDigitalDocket(given: string | number): DigitalDocketFragment {
  const { key, id } = idsOf('DigitalDocket', given)
  const unknown = { __typename: 'DigitalDocket', id, digitalDocketDbId: key, docket: null } as const
  return named(id, 'digitalDocket', fragments.digitalDocket, unknown)
}

export const toAllowances = (allowances: readonly TimesheetAllowanceInput[]): AllowanceFragment[] =>
  allowances.map(({ allowanceId }) => {
    const { key, id } = idsOf('Allowance', allowanceId)
    const unknown = { __typename: 'Allowance', id, allowanceId: key, name: '' } as const
    return named(id, 'allowance', fragments.allowance, unknown)
  })

export const toAssetTimes = (times: readonly AssetTimeInput[]): AssetTimeFragment[] =>
  times.map(({ assetId, useTimesheetTime = null, timeRange }) => {
    const { key, id } = idsOf('Asset', assetId)
    const unknown = { __typename: 'Asset', id, assetId: key, name: null } as const
    // No id is taken from the input, so each call makes new local ones; the same input converted
    // twice can't be matched by id.
    return {
      __typename: 'TimesheetAssetTime',
      id: makeLocalOnlyId(),
      timesheetTimeId: randomLocalNumber(),
      useTimesheetTime,
      startAt: timeRange?.startAt ?? null,
      endAt: timeRange?.endAt ?? null,
      asset: named(key, 'supervisorAsset', fragments.supervisorAsset, unknown),
    }
  })

/** The hours count also where the activity is not known: it is asked for before they are sent. */
export const toEntries = (entries: readonly ActivityTimeInput[]): TimesheetEntry[] =>
  entries.map(({ activityId, timeRange, minutes }) => {
    // Gives null for an activity that is not in the cache, and the entry then keeps its times
    // without one.
    const activity = dashboardCache().readFragment({
      id: cacheId('Activity', activityId),
      fragment: fragments.activityEntity,
      fragmentName: 'activityEntity',
    })
    // Both stay null for a break of which only the minutes are known. Work has to bring its
    // timeRange, since makeLabour is given these values as they are.
    const { startAt = null, endAt = null } = timeRange ?? {}
    // Only a break tells its minutes.
    if (minutes === undefined) return makeLabour(startAt!, endAt!, activity)
    // The activity comes last so that it replaces whatever makeBreak sets. A break of 0 minutes
    // also gets here, as only undefined means work.
    return { ...makeBreak({ startAt, endAt, minutes }), activity }
  })
