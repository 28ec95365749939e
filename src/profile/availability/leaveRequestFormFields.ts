import type { FieldMetadata } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'

/** What the form holds; the kind of leave is the chosen option. */
export interface LeaveRequestValue {
  start_datetime: string
  end_datetime: string
  leave_type: { label: string; value: number } | null
}

export const leaveRequestFormFields = (): FieldMetadata[] => [
  { id: 'start_datetime', floatingLabelText: t('From'), type: 'date', is_required: true },
  {
    id: 'end_datetime',
    floatingLabelText: t('To'),
    type: 'date',
    is_required: true,
    validation: ({ fieldValue, formValue }) =>
      fieldValue && String(fieldValue) < String(formValue.start_datetime ?? '')
        ? [t('myprofile.leaveRequest.endDateMustBeGreaterThanStartDate')]
        : undefined,
  },
  {
    id: 'leave_type',
    floatingLabelText: t('myprofile.leaveType'),
    type: 'leaveType',
    parent_type: 'dropahead',
    is_required: true,
  },
]
