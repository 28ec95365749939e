/*
 * Reads the name and the kind of the operation out of a parsed GraphQL document.
 */
import type { ApolloLink, DocumentNode } from '@apollo/client'
import { getOperationAST, Kind } from 'graphql'

/**
 * Gives an empty string for a document of fragments alone and for an operation without a name.
 */
export const documentOperationName = (document: DocumentNode): string =>
  document.definitions.find((definition) => definition.kind === Kind.OPERATION_DEFINITION)?.name?.value ?? ''

/**
 * A document without exactly one operation yields null here and so counts as no mutation.
 */
export const isMutationOperation = ({ query }: Pick<ApolloLink.Operation, 'query'>): boolean =>
  getOperationAST(query)?.operation === 'mutation'
