/*
 * Mounts and unmounts a counter around steps of the shared `RouteStore`, whose last action at the
 * unmount decides whether the state is kept or forgotten. The id is part of the key, so each id
 * has a count of its own.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Component } from 'react'
import { afterEach, expect, test } from 'vitest'
import { RouteStore } from './RouteStore'
import { persistState } from './persistState'
import { clearSessionData } from '#/util/sessionEnd'

class Counter extends Component<{ id: number }, { count: number; unit: string }> {
  static displayName = 'Counter'
  state = { count: 0, unit: 'm' }
  render() {
    return <button onClick={() => this.setState({ count: this.state.count + 1 })}>{this.state.count}</button>
  }
}
const Kept = persistState(Counter)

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
  // The unmount just before came after a pop, which dropped the saved 1.
  render(<Kept id={1} />)
  expect(count()).toBe('0')
})

test('nobody finds the screens of the user before', async () => {
  render(<Kept id={1} />)
  await userEvent.click(screen.getByRole('button'))
  // The push makes the unmount keep the count; with the pop of the test before still the last
  // action, it would be forgotten and the 0 would prove nothing.
  RouteStore.push('/menu')
  cleanup()
  clearSessionData()
  render(<Kept id={1} />)
  expect(count()).toBe('0')
})
