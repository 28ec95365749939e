import { t } from '#/foundation/texts/translator'

export interface NewPassword {
  newPassword: string
  confirmPassword: string
}

const SHORTEST = 8

/** What is wrong with each of the two, in words. */
export function findPasswordErrors({
  newPassword,
  confirmPassword,
}: NewPassword): Record<keyof NewPassword, string[]> {
  const ownErrors = (typed: string) => {
    if (!typed) return [t('myprofiles.updatepassword.error.required')]
    return typed.length < SHORTEST ? [t('myprofiles.updatepassword.error.length')] : []
  }
  const match = newPassword === confirmPassword ? [] : [t('myprofiles.updatepassword.error.match')]
  return { newPassword: ownErrors(newPassword), confirmPassword: [...ownErrors(confirmPassword), ...match] }
}
