import type { DocumentNode } from '@apollo/client'
import type { GraphOperation, QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { documentOperationName } from './documentOperation'

export interface ErrorProperties {
  /** How the list of failed changes shows it; nothing for one that its own screen shows. */
  errorDisplay: { title: string; message: string } | null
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

/** What is particular to a mutation that works without a connection. */
export interface MutationService {
  /** A "create" makes the record that it belongs to. */
  type: 'create' | 'update'
  mutation: DocumentNode
  /** The cached record that the mutation belongs to. */
  getCacheId(operation: GraphOperation, context: Readonly<Record<string, unknown>>): string
  /** The variables as they are queued. What only the cache knows goes in here: it may be gone when they are sent. */
  variablesToKeep?(variables: GraphOperation['variables'], cacheId: string): GraphOperation['variables']
  /**
   * What is sent for it, asked right before: it may have to fit to what the server has by now. Asked once more when that
   * `isRefused`, in case another device was faster, or a part of it is what the server refuses.
   */
  request(change: QueuedGraphOperation, isRefused: boolean): Promise<Request>
  /** The server has taken it. */
  onSuccess?(data: unknown, change: QueuedGraphOperation, request: Request): void
  makeErrorProperties(cacheId: string): ErrorProperties
  /** After a restart, before `apply`: writes the record anew if the device has lost what the worker made of it. */
  bringBack?(change: QueuedGraphOperation): void
  /**
   * Writes into the cache what the change does there: the only place that does. It runs once the caller can go on, when
   * the server has taken the change and after a restart, so also more than once.
   */
  apply(change: QueuedGraphOperation): void
  /** Takes back what a discarded change did. */
  undo(change: QueuedGraphOperation): void | Promise<void>
  /** One mutation for two of the same record, of which the server knows neither. */
  squashGraphOperationMachines(later: GraphOperation, earlier: GraphOperation): GraphOperation
  fallBackErrorMessage?(): string
}

const mutationServices: MutationService[] = []

/**
 * The mutations that may be made without a connection; all others are sent, or fail. Whoever makes them registers them
 * once, before the app starts: the queue may hold some of the last run.
 */
export const registerMutationServices = (services: readonly MutationService[]): void =>
  void mutationServices.push(...services)

export function serviceOf({ operation }: QueuedGraphOperation): MutationService {
  const service = getMutationService(operation.operationName)
  if (!service) throw new Error(`Nobody can send "${operation.operationName}"`)
  return service
}

export const getMutationService = (operationName: string | undefined): MutationService | undefined =>
  mutationServices.find(({ mutation }) => documentOperationName(mutation) === operationName)
