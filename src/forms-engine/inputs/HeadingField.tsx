import { translator } from '#/foundation/texts/translator'
import type { PlacedFieldProps } from '../FieldDefinition'
import './HeadingField.css'

export const HeadingField = ({ metadata }: PlacedFieldProps) => (
  <h2 className="form-heading">{translator.replaceTerms(metadata.question)}</h2>
)
