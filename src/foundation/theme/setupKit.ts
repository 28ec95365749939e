import { setupIonicReact } from '@ionic/react'
import { browserLocalStorage } from '#/offline/browserLocalStorage'

const FORCED_LOOK = 'ui-forced-mode'

/** Prepares the mobile kit, before its first element is drawn: the kit takes its settings only once. */
const forced = browserLocalStorage.getItem(FORCED_LOOK)
setupIonicReact({
  ...(forced && { mode: forced as 'ios' | 'md' }),
  // The hardware's back button belongs to the navigation.
  hardwareBackButton: false,
})

// Ctrl+I shows the other look.
document.addEventListener('keyup', (event) => {
  if (!event.ctrlKey || event.key?.toLowerCase() !== 'i') return
  const now = browserLocalStorage.getItem(FORCED_LOOK)
  browserLocalStorage.setItem(FORCED_LOOK, now && now !== 'md' ? 'md' : 'ios')
  location.reload()
})
