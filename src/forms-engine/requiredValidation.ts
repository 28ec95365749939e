import { is, fromJS } from 'immutable'
import { t } from '#/foundation/texts/translator'
import type { Validation, ValidationProps } from './Validation'

/** The server keeps some emptied answers as null, whatever the field holds by default. */
const isUnanswered = ({ fieldValue, defaultValue }: ValidationProps) =>
  fieldValue === null || fieldValue === undefined || is(fromJS(fieldValue), fromJS(defaultValue))

const required = () => [t('field.validation.required')]

export const isRequiredValidation: Validation = (props) =>
  props.metadata.is_required && isUnanswered(props) ? required() : []

/** Some fields must be answered only while there is something to choose. */
export const requiredIfDataValidation: Validation = (props) =>
  props.metadata.is_required_if_data && props.hasData && isUnanswered(props)
    ? required()
    : isRequiredValidation(props)
