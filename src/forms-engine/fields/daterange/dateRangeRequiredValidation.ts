import { t } from '#/foundation/texts/translator'
import type { Validation } from '../../Validation'
import { hasAtLeastOneDaySelected, type Weeks } from './weeks'

/** At least one day has to be chosen. */
export const dateRangeRequiredValidation: Validation = ({ metadata, fieldValue }) =>
  metadata.is_required && !hasAtLeastOneDaySelected((fieldValue ?? []) as Weeks)
    ? [t('field.validation.required')]
    : []
