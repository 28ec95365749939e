import { IonToggle } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { useAuthorisation } from '#/auth/AuthorisationProvider'
import { useAuth } from '#/auth/provider/AuthProvider'
import { LanguageSelect } from '#/components/classic/LanguageSelect'
import { Screen } from '#/components/classic/Screen'
import { applyLanguage } from '#/foundation/language/applyLanguage'
import type { Language } from '#/foundation/language/Language'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { t } from '#/foundation/texts/translator'
import { storageService } from '#/offline/storageService'
import type { RouteProps } from '#/state/navigation/matchRoute'
import './UpdatePreferences.css'

/** The language of the app, and whether its photos also go among the phone's own. */
export const UpdatePreferences = observer(function UpdatePreferences({
  match,
}: RouteProps<'/profile/updatePreference'>) {
  const { state, send } = useAuthorisation()
  const { updateOauthLanguagePreference } = useAuth()
  const [isChanging, setChanging] = useState(false)

  const choose = async (language: Language) => {
    if (language === LanguageStore.selectedLanguage) return
    setChanging(true)
    if (state) send({ type: 'UPDATE_LANGUAGE_PREFERENCE', languagePreference: language })
    else void updateOauthLanguagePreference(language)
    try {
      await applyLanguage(language)
    } finally {
      setChanging(false)
    }
  }

  return (
    <Screen title="myprofiles.updatePreferences.title" location={match.url} rememberScroll>
      <Screen.Content isLoading={isChanging} className="preferences">
        <LanguageSelect value={LanguageStore.selectedLanguage} onChange={choose} />
        <SaveToGallery />
      </Screen.Content>
    </Screen>
  )
})

function SaveToGallery() {
  const [isOn, setOn] = useState(false)
  useEffect(() => {
    void storageService.getItem('save_to_gallery').then((stored) => setOn(!!stored))
  }, [])
  const toggle = async () => {
    await storageService.setItem('save_to_gallery', !isOn)
    setOn(!isOn)
  }
  return (
    <IonToggle checked={isOn} onIonChange={({ detail }) => detail.checked !== isOn && void toggle()}>
      {t('myprofiles.updatePreferences.saveToGallery')}
    </IonToggle>
  )
}
