import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { TextInput } from '#/components/classic/inputs/TextInput'
import { Screen } from '#/components/classic/Screen'
import { updatePassword } from '#/data/queryapi/writes/profile'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { errorText } from '#/util/errorText'
import { findPasswordErrors, type NewPassword } from './passwordErrors'
import './UpdatePassword.css'

/** A new password, for those who sign in with one of the tenant's own. */
export const UpdatePassword = observer(function UpdatePassword({
  match,
}: RouteProps<'/profile/updatepassword'>) {
  const [password, setPassword] = useState<NewPassword>({ newPassword: '', confirmPassword: '' })
  const [isValidating, setValidating] = useState(false)
  const [isSubmitting, setSubmitting] = useState(false)
  const errors = isValidating ? findPasswordErrors(password) : undefined
  const isEmpty = !password.newPassword || !password.confirmPassword

  const field = (name: keyof NewPassword, label: string) => (
    <TextInput
      isNewPassword
      label={label}
      value={password[name]}
      errorMessage={errors?.[name].join(' ')}
      onChange={(value) => {
        setValidating(false)
        setPassword((typed) => ({ ...typed, [name]: value }))
      }}
    />
  )

  const update = async () => {
    const isSure = await DialogStore.open({
      body: 'myprofiles.updatepassword.updatedpassword.confirm',
      hasCancel: true,
    })
    if (!isSure) return
    const { newPassword, confirmPassword } = findPasswordErrors(password)
    const isValid = newPassword.length + confirmPassword.length === 0
    setValidating(!isValid)
    if (isValid) await submit()
  }

  const submit = async () => {
    const { actionId } = RouteStore
    setSubmitting(true)
    try {
      await updatePassword({ password: password.newPassword })
    } catch (error) {
      void DialogStore.open({ title: 'Error', rawBody: errorText(error) })
      return
    } finally {
      setSubmitting(false)
    }
    await DialogStore.open({ title: 'Updated', body: 'myprofiles.updatepassword.updatedpassword' })
    if (RouteStore.actionId === actionId) RouteStore.pop()
  }

  return (
    <Screen title="myprofiles.updatepassword.updatepassword" location={match.url} rememberScroll>
      <Screen.Content isLoading={isSubmitting} className="update-password">
        {field('newPassword', 'myprofiles.updatepassword.updatepassword')}
        {field('confirmPassword', 'myprofiles.updatepassword.confirmpassword')}
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        <GlobalButton
          buttonText={t('Update')}
          fullWidth
          isDisabled={isEmpty || isSubmitting}
          onClick={() => void update()}
        />
      </Screen.ToolbarButtons>
    </Screen>
  )
})
