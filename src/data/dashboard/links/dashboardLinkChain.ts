import { ApolloLink } from '@apollo/client'
import { isMutationOperation } from '../documentOperation'
import { findCachedListQuery } from '../lists/cachedLists'
import { getMutationService } from '../mutationServices'
import { recordQueriedWorkerDayDate } from '../queriedWorkerDays'
import { baseChain } from './baseChain'
import { cachedListLink, withActivitiesLink } from './cachedListLink'
import { offlineLink } from './offlineLink'

/** A day that was asked for once is kept for times without a connection. */
const workerDayDateLink = new ApolloLink((operation, forward) => {
  if (operation.operationName === 'getWorkerDayByDate') recordQueriedWorkerDayDate(operation.variables.date)
  return forward(operation)
})

const bringsShifts = ({ operationName = '' }: ApolloLink.Operation) =>
  ['getWorkerDayByDate', 'getDailyLog'].includes(operationName)

const worksOffline = ({ operationName }: ApolloLink.Operation) => !!getMutationService(operationName)
const isCachedList = ({ query }: ApolloLink.Operation) => !!findCachedListQuery(query)

/** The road of every read and write of the dashboard API. */
export const dashboardLinkChain = ApolloLink.split(
  isMutationOperation,
  ApolloLink.split(worksOffline, offlineLink.concat(baseChain), baseChain),
  ApolloLink.split(
    isCachedList,
    cachedListLink,
    ApolloLink.split(
      bringsShifts,
      ApolloLink.from([workerDayDateLink, withActivitiesLink, baseChain]),
      baseChain,
    ),
  ),
)
