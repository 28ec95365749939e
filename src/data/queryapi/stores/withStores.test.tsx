import { act, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { SnackBarStore, type SnackBarStoreClass } from '#/state/stores/SnackBarStore'
import { stores } from './stores'
import { StoresContext } from './StoresContext'
import { withStores } from './withStores'

function Message({ SnackBarStore: store, before }: { SnackBarStore: SnackBarStoreClass; before: string }) {
  return <p>{`${before}${store.settings.message}`}</p>
}

test('a screen gets its stores by name and follows them', () => {
  const Connected = withStores('SnackBarStore')(Message)
  render(
    <StoresContext value={stores}>
      <Connected before="> " />
    </StoresContext>,
  )
  act(() => SnackBarStore.updateSettings({ isOpen: true, message: 'Saved' }))
  expect(screen.getByText('> Saved')).toBeTruthy()
})
