import { useEffect, useState } from 'react'
import { AppStore } from '#/state/stores/AppStore'
import { reportFailedLogin } from '../legacy/login'
import { readRememberedLogin, type LoginInput } from '../legacy/rememberedLogin'

/** What the user types, beginning with what this device remembers. */
export function useLoginInput(loginId?: string) {
  const [input, setInput] = useState<LoginInput>({
    login_id: loginId ?? '',
    username: '',
    password: '',
    region: 'aus',
    rememberMe: false,
  })
  const [submitting, setSubmitting] = useState(false)

  useEffect(() => {
    let isGone = false
    void AppStore.device.ready.then(readRememberedLogin).then((remembered) => {
      if (!isGone) setInput({ ...remembered, ...(loginId && { login_id: loginId }) })
    })
    return () => {
      isGone = true
    }
  }, [loginId])

  const set =
    <Name extends keyof LoginInput>(name: Name) =>
    (value: LoginInput[Name]) =>
      setInput((current) => ({ ...current, [name]: value }))

  const submit = async (action: () => Promise<void>) => {
    setSubmitting(true)
    try {
      await action()
    } catch (error) {
      reportFailedLogin(error)
    } finally {
      setSubmitting(false)
    }
  }
  return { input, set, submitting, submit }
}
