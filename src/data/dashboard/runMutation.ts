import type { OperationVariables, TypedDocumentNode } from '@apollo/client'

export interface MutationOptions<Variables> {
  variables: Variables
  context?: Record<string, unknown>
}

export interface MutationResult<Data> {
  /** The server took it; or, for a change that may be made offline, it is safe on the device. */
  success: boolean
  /** Absent for a change that still waits on the device. */
  data?: Data
  /** The server's first message, or why there was no answer. */
  error?: string
}

/** The one way to send a mutation. It never throws: no answer, an error or a missing field all give `success` false. */
export async function runMutation<Data, Variables extends OperationVariables>(
  _document: TypedDocumentNode<Data, Variables>,
  _options: MutationOptions<Variables>,
): Promise<MutationResult<Data>> {
  throw new Error('Not wired yet')
}
