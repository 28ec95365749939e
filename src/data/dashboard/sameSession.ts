import { AppStore } from '#/state/stores/AppStore'

/** Remembers the session; the returned check throws once it is over, so that nothing of it gets into the next one. */
export function sameSession(): () => void {
  const { session } = AppStore
  return () => {
    if (AppStore.session !== session) throw new Error('The session is over')
  }
}
