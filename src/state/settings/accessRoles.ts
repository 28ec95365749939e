/** What the service token's `modules` can grant. */
export const AccessRole = {
  contactSearch: 'appcontacts',
  orderSearch: 'apporders',
  createOrder: 'appordercreate',
} as const
export type AccessRole = (typeof AccessRole)[keyof typeof AccessRole]
