import type { CardRow } from '#/components/classic/cards/CardItem'
import { t } from '#/foundation/texts/translator'

const subjects = {
  asset: 'Asset',
  client: 'Client',
  project: 'Project',
  supplier: 'Supplier',
  worker: 'Worker',
}
type Subject = keyof typeof subjects

/** The records that a result is about, each on a row of its card. */
export const subjectRows = (
  result: { readonly [Name in Subject]?: { label?: string | null } | null },
  isShown: (subject: Subject) => boolean = () => true,
): CardRow[] =>
  (Object.keys(subjects) as Subject[]).flatMap((name) => {
    const chosen = isShown(name) && result[name]
    return chosen ? [{ text: t(subjects[name]), secondaryText: chosen.label }] : []
  })
