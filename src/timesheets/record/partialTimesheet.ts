import type { DocumentNode } from '@apollo/client'
import { Kind } from 'graphql'
import { fragments, type TimesheetFragment } from '#/data/dashboard/documents'

const made = new Map<string, DocumentNode>()

/** The timesheet fragment cut down to some of its fields, to write these and leave the others alone. */
export function partialTimesheet(fields: readonly (keyof TimesheetFragment)[]): DocumentNode {
  const key = fields.join()
  const known = made.get(key)
  if (known) return known
  const names: readonly string[] = fields
  const definitions = fragments.timesheet.definitions.map((definition) => {
    if (definition.kind !== Kind.FRAGMENT_DEFINITION || definition.name.value !== 'timesheet')
      return definition
    const selections = definition.selectionSet.selections.filter(
      (selection) => selection.kind === Kind.FIELD && names.includes(selection.name.value),
    )
    return { ...definition, selectionSet: { ...definition.selectionSet, selections } }
  })
  // A fragment that the cut-down one no longer spreads would only be reported as unused by a server.
  const partial: DocumentNode = { kind: Kind.DOCUMENT, definitions }
  made.set(key, partial)
  return partial
}
