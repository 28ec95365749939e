import { formValidators } from '#/components/classic/fields/formValidators'
import type { UploadedImage } from '#/components/classic/fields/ImageUploadField'
import { validateForm } from '#/components/classic/fields/validateForm'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import type { Qualification } from '#/data/queryapi/records'
import type { ComplianceRequest } from '#/data/queryapi/writes/documents'

/** A kind of competency or induction, as the form's choice. */
export interface ComplianceChoice extends SelectableItem {
  primary: string
  type: Qualification
}

export interface ComplianceValues {
  /** None where the kind is given. */
  compliance: ComplianceChoice | null
  issueDate: string | null
  expiryDate: string | null
  attachment: UploadedImage | null
  secondaryAttachment: UploadedImage | null
  comments: string
  email: string
}

export const emptyCompliance: ComplianceValues = {
  compliance: null,
  issueDate: null,
  expiryDate: null,
  attachment: null,
  secondaryAttachment: null,
  comments: '',
  email: '',
}

export const toChoice = (type: Qualification): ComplianceChoice => ({
  value: String(type.id),
  primary: type.name,
  type,
})

/** `given`: the kind of a record that the worker holds. */
export function validateCompliance(values: ComplianceValues, given?: Qualification) {
  const { isRequired, email, beforeDate, afterDate } = formValidators
  const type = given ?? values.compliance?.type
  const wrongOrder = 'compliance.validation.date'
  return validateForm(values, {
    compliance: given ? [] : [isRequired],
    issueDate: type?.issue_required ? [isRequired, beforeDate(values.expiryDate, wrongOrder)] : [],
    expiryDate: type?.expiry_required ? [isRequired, afterDate(values.issueDate, wrongOrder)] : [],
    attachment: [isRequired],
    email: [email],
  })
}

/** Dates that were typed for another kind stay here. */
export function toComplianceRequest(values: ComplianceValues, given?: Qualification): ComplianceRequest {
  const compliance = given ? toChoice(given) : values.compliance!
  const { issue_required, expiry_required } = compliance.type
  return {
    compliance: { value: compliance.value, primary: compliance.primary },
    issueDate: issue_required ? values.issueDate : null,
    expiryDate: expiry_required ? values.expiryDate : null,
    comments: values.comments,
    email: values.email,
    // Checked before.
    attachment: values.attachment as ComplianceRequest['attachment'],
    secondaryAttachment: values.secondaryAttachment as ComplianceRequest['secondaryAttachment'],
  }
}
