/*
 * Collects the messages for a span: first for missing bounds, then for the order, the start day
 * and the length, depending on the type.
 */
import { DateTime } from 'luxon'
import { t } from '#/foundation/texts/translator'
import type { Validation } from '../Validation'
import { toInstant, type Bounds } from './spanCalculation'

const aDay = { hours: 24 }

/** Messages for a span of dates or times, or a shift. A bound that can't be read raises none. */
export const spanValidation: Validation = ({ fieldValue, metadata: { type, is_required } }) => {
  const { value1 = null, value2 = null } = (fieldValue ?? {}) as Bounds
  const messages: string[] = []
  if (is_required && (value1 === null || value2 === null)) messages.push(t('field.validation.required'))
  if (!value1 || !value2) return messages

  const hasTimes = type === 'datetimespan' || type === 'shift'
  const [start, end] = [toInstant(value1), toInstant(value2)]
  // A timespan is left out, so its end may lie before its start.
  if ((hasTimes || type === 'datespan') && start > end)
    messages.push(t('span.validation.range', t('span.from'), t('span.to')))
  // Whole days are compared: a shift that starts later today passes, one from tomorrow doesn't.
  if (hasTimes && start.startOf('day') > DateTime.now().startOf('day'))
    messages.push(t('span.validation.future'))
  // Exactly 24 hours still pass.
  if (hasTimes && end > start.plus(aDay)) messages.push(t('span.validation.moreThan24Hours'))
  return messages
}
