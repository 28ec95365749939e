import { OidcError, type AuthWindow } from '../OidcClient'

const LOOK_EVERY = 250
const LOGOUT_LIMIT = 3000

/** Resolves with the address that came back to the page "auth-callback.html" with our `state`; another tab's is not ours. */
function answer(state: string, watch: (giveUp: () => void) => () => void): Promise<URL> {
  return new Promise((resolve, reject) => {
    const channel = new BroadcastChannel('groundtally-auth')
    const end = () => {
      stop()
      channel.close()
    }
    channel.onmessage = ({ data }: MessageEvent<string>) => {
      const back = URL.canParse(data) ? new URL(data) : undefined
      if (back?.searchParams.get('state') !== state) return
      end()
      resolve(back)
    }
    const stop = watch(() => {
      end()
      reject(new OidcError('closed'))
    })
  })
}

function repeat(work: () => void, every: number): () => void {
  const timer = setInterval(work, every)
  return () => clearInterval(timer)
}

function later(work: () => void, delay: number): () => void {
  const timer = setTimeout(work, delay)
  return () => clearTimeout(timer)
}

export function openPopup(): AuthWindow {
  const popup = window.open('about:blank', '_blank', 'popup,width=480,height=640')
  if (!popup) throw new OidcError('blocked')
  return {
    go(url, state) {
      popup.location.replace(url)
      // It also closes after a good answer, which may still be on its way, and pages that keep themselves apart from
      // their opener always say that they are closed: only whoever is back in the app has given up.
      let looks = 0
      const look = () => {
        looks = popup.closed && document.hasFocus() ? looks + 1 : 0
        return looks > 2
      }
      return answer(state, (giveUp) => repeat(() => look() && giveUp(), LOOK_EVERY))
    },
    close: () => popup.close(),
  }
}

/** For a logout: nobody taps, so the browser would block a pop-up. */
export function openHiddenFrame(): AuthWindow {
  const frame = document.createElement('iframe')
  frame.hidden = true
  return {
    go(url, state) {
      frame.src = url.href
      document.body.append(frame)
      return answer(state, (giveUp) => later(giveUp, LOGOUT_LIMIT))
    },
    close: () => frame.remove(),
  }
}
