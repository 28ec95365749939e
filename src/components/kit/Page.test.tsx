import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { Page } from './Page'

afterEach(cleanup)

test('the page has the say over every way back, also without content', () => {
  const onBack = vi.fn()
  const { container } = render(<Page title="Timesheet #7" missing="Not found" onBack={onBack} />)
  fireEvent.click(container.querySelector('ion-button')!)
  RouteStore.back()
  expect(onBack).toHaveBeenCalledTimes(2)
  expect(document.title).toBe('Timesheet #7 | Groundtally')
})

test('content and buttons come when there is something to show', () => {
  const page = (state: object) => (
    <Page {...state} footer={<b>Submit</b>}>
      Shifts
    </Page>
  )
  const shown = () => ['Shifts', 'Submit', 'Not found'].filter((text) => screen.queryByText(text))
  const { rerender } = render(page({ loading: true, missing: 'Not found' }))
  expect(shown()).toEqual([])
  rerender(page({ missing: 'Not found' }))
  expect(shown()).toEqual(['Not found'])
  rerender(page({ missing: false }))
  expect(shown()).toEqual(['Shifts', 'Submit'])
})
