/*
 * Holds the input of a login form in layers and runs the form's action. The merged input is
 * computed at each render, so the remembered login may arrive at any time without touching what
 * was typed.
 */
import { useEffect, useState } from 'react'
import { AppStore } from '#/state/stores/AppStore'
import { reportFailedLogin } from '../legacy/login'
import { useOtherTabsSignIn } from '../otherTabs'
import { readRememberedLogin, type LoginInput } from '../legacy/rememberedLogin'

const nothing: LoginInput = { login_id: '', username: '', password: '', region: 'aus', rememberMe: false }

/** What this device remembers, and over it what the user types: they may begin before it has come. */
export function useLoginInput(loginId?: string) {
  const [remembered, setRemembered] = useState(nothing)
  const [typed, setTyped] = useState<Partial<LoginInput>>({})
  // Later layers win: with 'ridgeline' remembered and 'north' passed in, the field shows 'north'
  // until something is typed. An empty loginId adds no layer.
  const input = { ...remembered, ...(loginId && { login_id: loginId }), ...typed }
  const [submitting, setSubmitting] = useState(false)
  useOtherTabsSignIn(!submitting)

  useEffect(() => {
    // An answer that comes after the unmount is dropped.
    let isGone = false
    void AppStore.device.ready.then(readRememberedLogin).then((found) => {
      if (!isGone) setRemembered(found)
    })
    return () => {
      isGone = true
    }
  }, [])

  const set =
    <Name extends keyof LoginInput>(name: Name) =>
    (value: LoginInput[Name]) =>
      setTyped((current) => ({ ...current, [name]: value }))

  // A failed action is reported instead of thrown, and the form is unlocked either way.
  const submit = async (action: () => Promise<void>) => {
    setSubmitting(true)
    try {
      await action()
    } catch (error) {
      void reportFailedLogin(error)
    } finally {
      setSubmitting(false)
    }
  }
  return { input, set, submitting, submit }
}
