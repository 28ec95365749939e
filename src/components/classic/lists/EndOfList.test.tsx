import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { EndOfList } from './EndOfList'

afterEach(cleanup)

let isInView = true
beforeEach(() => {
  isInView = true
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private tell: (entries: object[]) => void) {}
      observe() {
        queueMicrotask(() => this.tell([{ isIntersecting: isInView }]))
      }
      disconnect() {
        this.tell = () => undefined
      }
    },
  )
})
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 50)))

test('pages come while the end is in view, until one brings nothing: then the user says when', async () => {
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
  await settle()
  expect(load).toHaveBeenCalledTimes(3)
  screen.getByText('6')

  fireEvent.click(screen.getByRole('button', { name: 'Load more' }))
  await settle()
  screen.getByText('9')
  expect(load).toHaveBeenCalledTimes(5)
})

test('a search that finds as many as there were when more was last asked for has further pages, too', async () => {
  const load = vi.fn(async () => undefined)
  const list = (count: number) => <EndOfList itemCount={count} onReached={load} />
  const { rerender } = render(list(25))
  await settle()
  isInView = false
  rerender(list(50))
  await settle()
  isInView = true
  rerender(list(25))
  await settle()
  expect(load).toHaveBeenCalledTimes(2)
})
