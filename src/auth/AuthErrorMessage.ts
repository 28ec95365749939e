/** Why nobody could be signed in, in the words that the sign-in views show. */
export interface AuthErrorMessage {
  id: string
  primary: string
  secondary: string
}
