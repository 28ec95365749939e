import { ValidationService } from '#/forms-engine'
import { emailFieldMetadata, type EmailContactDetails, type WrittenEmail } from './emailFields'

/** Tells whether an e-mail can go, and its form what is wrong with it. */
export class EmailValidationService extends ValidationService {
  validateEmailSummary(email: WrittenEmail, emailContactDetails?: EmailContactDetails): boolean {
    return this.validate(emailFieldMetadata(emailContactDetails), { ...email })
  }
}
