import { render, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ActivityPickerModal } from './ActivityPickerModal'

vi.mock('#/components/kit/ActivityPicker', () => ({ ActivityPicker: () => 'Formwork' }))

test.each(['closes', 'stands open'])(
  'the picker leaves nothing in the page when its row goes while it %s',
  async (moment) => {
    const handlers = { getRecommendedIds: () => [], onStart: () => undefined, onClose: () => undefined }
    const { rerender, unmount } = render(<ActivityPickerModal isOpen {...handlers} />)
    const modals = document.getElementsByTagName('ion-modal')
    await waitFor(() => expect(modals[0]).toMatchObject({ presented: true }))
    const dismissed = vi.fn()
    modals[0]!.addEventListener('didDismiss', dismissed)
    if (moment === 'closes') rerender(<ActivityPickerModal isOpen={false} {...handlers} />)
    unmount()
    await waitFor(() => expect(dismissed).toHaveBeenCalled())
    await new Promise((resolve) => setTimeout(resolve, 100))
    expect(modals).toHaveLength(0)
  },
)
