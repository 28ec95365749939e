import { t, translator } from '#/foundation/texts/translator'
import type { PlacedFieldProps } from './FieldDefinition'
import { FieldFrame } from './FieldFrame'
import { FieldGroup } from './FieldGroup'
import { FoldingPanel } from './FoldingPanel'

/** What the panel of a group is called: "Group 3" without a title of its own. */
export const panelTitle = (title: string | null | undefined, ordinal: number | undefined) =>
  translator.replaceTerms(title) || numbered('common.Group', ordinal)

export const numbered = (word: string, ordinal: number | undefined) => [t(word), ordinal].join(' ').trim()

/** Several questions under one title. Those of the form itself can be folded. */
export function GroupField({ metadata, path, ordinal }: PlacedFieldProps) {
  const { fields = noFields, template, title } = metadata
  const group = (
    <FieldGroup fields={fields} path={path}>
      {template}
    </FieldGroup>
  )
  return (
    <FieldFrame {...{ metadata, path, ordinal }} holdsFields>
      {path.length > 1 ? (
        group
      ) : (
        <FoldingPanel title={panelTitle(title, ordinal)} path={path} startExpanded hasFoot>
          {group}
        </FoldingPanel>
      )}
    </FieldFrame>
  )
}

const noFields: PlacedFieldProps['metadata'][] = []
