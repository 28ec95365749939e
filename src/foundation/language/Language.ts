/** The languages of the app by their code, which is what is stored, passed and compared. */
export const Language = { English: 'en', Spanish: 'es', French: 'fr' } as const
export type Language = (typeof Language)[keyof typeof Language]

export const isLanguage = (code: unknown): code is Language =>
  Object.values(Language).includes(code as Language)
