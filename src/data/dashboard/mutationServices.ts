import type { DocumentNode, StoreObject } from '@apollo/client'
import type { GraphOperation, QueuedGraphOperation } from '#/offline/queue/queuedChange'
import type { TimesheetFragment, TrackingAllocationFragment } from './documents'

/**
 * The mutations that may be made without a connection, each with the cached record that it belongs to. The types lead
 * from here: to its `MutationService`, and to `sending: queued` where it is made.
 */
export interface QueuedMutations {
  saveDailyLogTimesheet: TimesheetFragment
  updateDailyLogTimesheet: TimesheetFragment
  confirmDailyLogTrackingAllocation: TrackingAllocationFragment
  declineDailyLogTrackingAllocation: TrackingAllocationFragment
}

export interface ErrorProperties {
  /** How the list of failed changes shows it; nothing for one that its own screen shows. `thing`: what is given up there. */
  errorDisplay: { title: string; message: string; thing: string } | null
  /** Takes the worker to where the change can be made again. */
  onManualRetry: (() => void) | null
}

export interface Request {
  mutation: DocumentNode
  variables: Record<string, unknown>
  /** Made from what the server has by now: it has to take this, whatever it took in an earlier try. */
  isAnew?: boolean
  /** The same was refused with more in it. */
  isAnotherTry?: boolean
  /** An earlier try has brought all of it there: nothing is sent. */
  isThere?: boolean
  /** Why nothing is sent: to the worker it is as if the server had refused it. */
  refusal?: string
  /** What the worker is told when a part of the change no longer fits, and is left out. */
  objection?: string
}

/** By a record's name in the cache: some of its fields, or all. */
export type OwnFields = Readonly<Record<string, readonly string[] | 'all'>>

/** What is particular to a mutation that works without a connection. */
export type MutationService<Item extends { __typename: string }> = Service<Item> & (Create | Update)

type Taken = (data: unknown, change: QueuedGraphOperation, request: Request) => void

/**
 * Makes the record that it belongs to, which its screen has written into the cache before. `mergeWithUnsent` keeps it in its
 * lists, whatever the server answers meanwhile.
 */
interface Create {
  type: 'create'
  /** The server has taken it, and given the record an id of its own: `tellServerId` is for the changes that follow. */
  onSuccess: Taken
}

interface Update {
  type: 'update'
  /** The server has taken it. */
  onSuccess?: Taken
}

/** What the caller of such a mutation can say of it. */
export interface QueuedMutationContext {
  /** The record, where the variables don't name it. */
  cacheId?: string
  timesheetCacheId?: string
  whileNew?: GraphOperation['whileNew']
  base?: GraphOperation['base']
  told?: GraphOperation['told']
  /** Nobody will see to a refusal, so the change stays in the list of failed ones. */
  keepWhenRefused?: boolean
  /** More of the `input` that takes a moment to find out. The change lies on the device meanwhile, and waits for it. */
  inputToCome?: Promise<object | null | undefined>
}

interface Service<Item extends { __typename: string }> {
  /** The type of the record: what was changed in such records is kept apart, and outlives a crash. */
  record: Item['__typename']
  /** The field with the server's own id, which is empty as long as only the device has the record. */
  serverId: keyof Item & string
  /** The fields that stay as the worker left them when an answer comes that can't know the change yet. */
  ownFields: readonly (keyof Item & string)[] | 'all'
  /** The same for other records that the change fills, such as the entries of a timesheet. `record`: as it is stored. */
  ownFieldsAround?(change: QueuedGraphOperation, record: StoreObject | undefined): OwnFields
  /** Names the record in the cache. */
  getCacheId(operation: GraphOperation, context: QueuedMutationContext): string
  /** The variables as they are queued. What only the cache knows goes in here: it may be gone when they are sent. */
  variablesToKeep?(variables: GraphOperation['variables'], cacheId: string): GraphOperation['variables']
  /**
   * What is sent for it, asked right before: it may have to fit to what the server has by now, and `serverIdOf` tells how
   * the server names the record. Asked once more when that `isRefused`, in case another device was faster, or a part of it
   * is what the server refuses. A create that `isRepeated` may have arrived: only servers that `takesWriteKeys` know it again,
   * for all others look for a record made since `sentSince`, `tellServerId`, and say that it `isThere`.
   */
  request(change: QueuedGraphOperation, isRefused: boolean): Promise<Request>
  /** Names another record whose waiting changes have to be taken first. */
  precondition?(change: QueuedGraphOperation): string | undefined
  makeErrorProperties(cacheId: string): ErrorProperties
  /** After a restart, before `apply`: writes the record anew if the device has lost what the worker made of it. */
  restoreRecord?(change: QueuedGraphOperation): void
  /**
   * Writes into the cache what the change does there: the only place that does. It runs once the caller can go on, when
   * the server has taken the change and after a restart, so also more than once.
   */
  apply(change: QueuedGraphOperation): void
  /** Takes back what a discarded change did. */
  undo(change: QueuedGraphOperation): void | Promise<void>
  /** One mutation for two of the same record, of which the server knows neither. Its `apply` shows them both. */
  squashGraphOperationMachines(later: GraphOperation, earlier: GraphOperation): GraphOperation
  fallBackErrorMessage?(): string
}

export type MutationServices = { [Name in keyof QueuedMutations]: MutationService<QueuedMutations[Name]> }
type AnyMutationService = MutationServices[keyof QueuedMutations]

const mutationServices: Partial<Record<string, AnyMutationService>> = {}

/**
 * The mutations that may be made without a connection; all others are sent, or fail. They are registered once, before the
 * app starts: the queue may hold some of the last run.
 */
export const registerMutationServices = (services: MutationServices): void =>
  void Object.assign(mutationServices, services)

export function serviceOf({ operation }: QueuedGraphOperation): AnyMutationService {
  const service = getMutationService(operation.operationName)
  if (!service) throw new Error(`Nobody can send "${operation.operationName}"`)
  return service
}

export const getMutationService = (operationName: string | undefined): AnyMutationService | undefined =>
  mutationServices[operationName ?? '']

/** One of the services of a cached record, if it is of a type that can be changed without a connection. */
export const serviceOfRecord = (cacheId: string): AnyMutationService | undefined =>
  Object.values(mutationServices).find((service) => cacheId.startsWith(`${service?.record}:`))
