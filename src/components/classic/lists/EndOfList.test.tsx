import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { EndOfList } from './EndOfList'

afterEach(cleanup)

test('pages come while the end is in view, until one brings nothing: then the user says when', async () => {
  // The list is so short that its end always shows.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private tell: (entries: object[]) => void) {}
      observe() {
        queueMicrotask(() => this.tell([{ isIntersecting: true }]))
      }
      disconnect() {
        this.tell = () => undefined
      }
    },
  )
  const pages = [2, 2, 0, 3]
  const load = vi.fn(async () => pages.shift() ?? 0)
  function List() {
    const [count, setCount] = useState(2)
    const more = async () => {
      const added = await load()
      setCount((before) => before + added)
    }
    return (
      <>
        <b>{count}</b>
        <EndOfList itemCount={count} onReached={more} />
      </>
    )
  }
  render(<List />)
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)))
  expect(load).toHaveBeenCalledTimes(3)
  screen.getByText('6')

  fireEvent.click(screen.getByRole('button', { name: 'Load more' }))
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)))
  screen.getByText('9')
  expect(load).toHaveBeenCalledTimes(5)
})
