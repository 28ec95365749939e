import { fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import { SignatureSheet } from './SignatureSheet'

interface KitInput {
  onIonInput: (event: { detail: { value: string } }) => void
}

/** The kit's elements tell nothing outside a browser: plain ones stand in for them. */
vi.mock('@ionic/react', async (original) => ({
  ...(await original<object>()),
  IonInput: ({ onIonInput }: KitInput) => (
    <input aria-label="name" onChange={({ target }) => onIonInput({ detail: { value: target.value } })} />
  ),
  IonModal: ({ isOpen, children }: { isOpen: boolean; children: ReactNode }) => isOpen && children,
}))
// There is nothing to draw on here: a click draws.
vi.mock('#/components/signature/DrawingSurface', () => ({
  DrawingSurface: ({ onChange }: { onChange: (picture: string) => void }) => (
    <button onClick={() => onChange('data:image/png')}>draw</button>
  ),
}))

it('can be signed once it is complete: a client signs with a name or not at all', () => {
  vi.spyOn(FeatureFlags.enable_client_signature_on_timesheets, 'isEnabled').mockReturnValue(true)
  AppStore.platformSettings = { enable_client_signature_on_timesheets: '1' }
  const onSign = vi.fn()
  render(<SignatureSheet isOpen signButtonText="Submit" onSign={onSign} onClose={vi.fn()} />)
  const submit = screen.getByText('Submit') as HTMLElement & { disabled: boolean }
  const [own, client] = screen.getAllByText('draw')
  const [clear] = screen.getAllByText('Clear')
  const states: boolean[] = []
  const note = () => states.push(!submit.disabled)

  note()
  fireEvent.click(own!)
  note()
  fireEvent.click(client!)
  note()
  fireEvent.change(screen.getByLabelText('name'), { target: { value: 'Harriet Voss' } })
  note()
  fireEvent.click(clear!)
  note()
  fireEvent.click(own!)
  note()
  expect(states).toEqual([false, true, false, true, false, true])

  fireEvent.click(submit)
  expect(onSign).toHaveBeenCalledWith({
    signature: 'data:image/png',
    signatureName: null,
    clientSignature: 'data:image/png',
    clientSignatureName: 'Harriet Voss',
  })
})
