/** The languages of the app by their code, which is what is stored, passed and compared. */
export const Language = { English: 'en', Spanish: 'es', French: 'fr' } as const
export type Language = (typeof Language)[keyof typeof Language]

export const isLanguage = (code: unknown): code is Language =>
  Object.values(Language).includes(code as Language)

/** The language of the device when the app speaks it, else English. */
export function deviceLanguage(): Language {
  const code = navigator.language?.slice(0, 2).toLowerCase()
  return isLanguage(code) ? code : Language.English
}
