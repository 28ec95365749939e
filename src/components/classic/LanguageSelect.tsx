/*
 * Lists the languages in a popover and reports the chosen code; the choice is not kept here, so
 * the parent has to pass the new `value` back.
 */
import { IonSelect, IonSelectOption } from '@ionic/react'
import { Language } from '#/foundation/language/Language'
import { t } from '#/foundation/texts/translator'

/** Each by its own name, for whoever can't read the present one. */
const names: Record<Language, string> = { en: 'English', es: 'Español', fr: 'Français' }

interface LanguageSelectProps {
  value: Language
  onChange: (language: Language) => void
}

/**
 * The options follow `Language` itself, so a language added there appears by itself, and the type
 * of `names` demands a name for it.
 */
export function LanguageSelect({ value, onChange }: LanguageSelectProps) {
  return (
    <IonSelect
      label={t('language.select')}
      labelPlacement="stacked"
      interface="popover"
      value={value}
      onIonChange={(event) => onChange(event.detail.value as Language)}
    >
      {Object.values(Language).map((code) => (
        <IonSelectOption key={code} value={code}>
          {names[code]}
        </IonSelectOption>
      ))}
    </IonSelect>
  )
}
