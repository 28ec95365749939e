import { fireEvent, render, screen } from '@testing-library/react'
import { act } from 'react'
import { expect, test } from 'vitest'
import { GlobalButton } from './GlobalButton'

test('a further tap does nothing while the work of the first one runs', async () => {
  const finish: (() => void)[] = []
  const work = () => new Promise<void>((resolve) => finish.push(resolve))
  render(<GlobalButton buttonText="Send" onClick={work} />)
  const tap = () => fireEvent.click(screen.getByRole('button'))
  tap()
  tap()
  expect(finish).toHaveLength(1)
  await act(async () => finish[0]!())
  tap()
  expect(finish).toHaveLength(2)
})
