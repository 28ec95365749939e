import { IonApp, IonModal } from '@ionic/react'
import { render, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import './overlayHome'

/** As soon as it has closed nobody needs it any more. */
function Question({ isOpen }: { isOpen: boolean }) {
  const [isAsked, setAsked] = useState(true)
  return isAsked && <IonModal isOpen={isOpen} onDidDismiss={() => setAsked(false)} />
}

test.each(['stands open', 'closes', 'has closed'])(
  'a dialog that goes while it %s leaves the app whole, and nothing behind',
  async (moment) => {
    const { container, rerender } = render(<IonApp>My Day</IonApp>)
    const app = (isOpen?: boolean) => (
      <IonApp>
        My Day
        {isOpen !== undefined && <Question isOpen={isOpen} />}
      </IonApp>
    )
    rerender(app(true))
    const modals = document.getElementsByTagName('ion-modal')
    await waitFor(() => expect(modals[0]).toMatchObject({ presented: true }))
    const closed = new Promise((resolve) => modals[0]!.addEventListener('didDismiss', resolve))
    if (moment !== 'stands open') rerender(app(false))
    if (moment !== 'has closed') rerender(app())
    if (moment !== 'stands open') await closed
    await new Promise((resolve) => setTimeout(resolve, 100))
    expect(modals).toHaveLength(0)
    expect(container.textContent).toContain('My Day')
  },
)
