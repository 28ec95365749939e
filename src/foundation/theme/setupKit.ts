import { setupIonicReact } from '@ionic/react'
import { browserLocalStorage } from '#/offline/browserLocalStorage'
import { parseStored } from '#/offline/storageKeys'
import './kitNames'
import './overlayHome'

const FORCED_LOOK = 'ui-forced-mode'
const forcedLook = () => parseStored(FORCED_LOOK, browserLocalStorage.getItem(FORCED_LOOK))

/** Prepares the mobile kit, before its first element is drawn: the kit takes its settings only once. */
const forced = forcedLook()
setupIonicReact({
  ...(forced && { mode: forced }),
  // The hardware's back button belongs to the navigation.
  hardwareBackButton: false,
})

// Ctrl+I shows the other look.
document.addEventListener('keyup', (event) => {
  if (!event.ctrlKey || event.key?.toLowerCase() !== 'i') return
  browserLocalStorage.setItem(FORCED_LOOK, forcedLook() === 'ios' ? 'md' : 'ios')
  location.reload()
})
