/*
 * Checks when useKeptState gives a screen its state back. A small counter stands for the screen;
 * cleanup unmounts it, which is when the hook hands its state over, so the tests move RouteStore
 * first and unmount afterwards.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test } from 'vitest'
import { RouteStore } from './RouteStore'
import { useKeptState } from './useKeptState'
import { clearSessionData } from '#/util/sessionEnd'

function Kept({ id }: { id: number }) {
  const [{ count }, change] = useKeptState(`Counter ${id}`, { count: 0, unit: 'm' })
  return <button onClick={() => change({ count: count + 1 })}>{count}</button>
}

const count = () => screen.getByRole('button').textContent

afterEach(cleanup)

test('a screen left forward is found as it was, one left by the way back starts afresh', async () => {
  render(<Kept id={1} />)
  await userEvent.click(screen.getByRole('button'))
  RouteStore.push('/menu')
  cleanup()

  render(<Kept id={2} />)
  expect(count()).toBe('0')
  cleanup()

  RouteStore.pop()
  render(<Kept id={1} />)
  expect(count()).toBe('1')
  cleanup()
  // The return above took the record, and no push came before this unmount, so the count of 1 is
  // not found.
  render(<Kept id={1} />)
  expect(count()).toBe('0')
})

test('nobody finds the screens of the user before', async () => {
  render(<Kept id={1} />)
  await userEvent.click(screen.getByRole('button'))
  RouteStore.push('/menu')
  cleanup()
  clearSessionData()
  render(<Kept id={1} />)
  expect(count()).toBe('0')
})

test('a screen that is opened anew before the former one has gone has nothing that this one came with', async () => {
  render(<Kept id={1} />)
  await userEvent.click(screen.getByRole('button'))
  RouteStore.push('/menu')
  cleanup()
  RouteStore.pop()
  render(<Kept id={1} />)
  // Both are mounted now; the first took the record in its effect, leaving the second the initial
  // 0.
  render(<Kept id={1} />)
  expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual(['1', '0'])
})
