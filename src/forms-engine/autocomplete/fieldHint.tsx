import { t, tp } from '#/foundation/texts/translator'
import { CircularProgress } from '#/foundation/theme/olderKit'

interface FieldHintProps {
  /** Whose texts "loading" and "noData" are shown. */
  family: 'dropahead' | 'chipahead'
  /** The key of the words for what is listed. */
  typeKey: string
  loading: boolean
  hasNothing: boolean
  /** Else. */
  label: string
}

/** The label of an input that fetches its choices: it tells how that goes. */
export function fieldHint({ family, typeKey, loading, hasNothing, label }: FieldHintProps) {
  const plural = tp(typeKey, 2).toLowerCase()
  if (loading)
    return (
      <>
        <CircularProgress size={16} /> {t(`${family}.loading`, plural)}
      </>
    )
  return hasNothing ? t(`${family}.noData`, plural) : label
}
