import { useId, type ReactNode } from 'react'
import { Icon } from '#/components/classic/Icon'
import { iconPictures, type IconName } from '#/components/classic/iconPictures'
import { translator } from '#/foundation/texts/translator'
import type { FieldPath, PlacedFieldProps } from './FieldDefinition'
import { useForm } from './FormContext'
import { getRequiredTextLabel } from './requiredLabel'
import './FieldFrame.css'

/** How a form finds the element of one of its fields. */
export const pathText = (path: FieldPath) => JSON.stringify(path)

const isIcon = (name: string | undefined): name is IconName => !!name && Object.hasOwn(iconPictures, name)

const OrdinalLabel = ({ children }: { children: ReactNode }) => <>{children}.&nbsp;</>

/** A field's place in its form, under its question. */
export function FieldFrame({
  metadata: { question, icon, is_required },
  path,
  ordinal,
  holdsFields = false,
  children,
}: PlacedFieldProps & { holdsFields?: boolean; children: ReactNode }) {
  const { icons } = useForm()
  const questionId = useId()
  const hasQuestion = !!question
  return (
    <div
      className={holdsFields ? 'form-field' : 'form-field form-field-single'}
      data-path={pathText(path)}
      role={hasQuestion ? 'group' : undefined}
      aria-labelledby={hasQuestion ? questionId : undefined}
    >
      {hasQuestion && (
        <div className="form-field-question" id={questionId}>
          {ordinal && <OrdinalLabel>{ordinal}</OrdinalLabel>}
          {getRequiredTextLabel(is_required, translator.replaceTerms(question))}
        </div>
      )}
      <div className="form-field-answer">
        {icons && isIcon(icon) && <Icon name={icon} color="hint" />}
        <div className="form-field-input">{children}</div>
      </div>
    </div>
  )
}
