import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { AllocationCard } from './AllocationCard'

test.each([
  [{ endAt: '3:30 pm' }, '3:30 pm'],
  [{ endAt: '7:00 am' }, 'In Progress'],
  [{ endAt: '7:00 am', isInProgress: false }, '7:00 am'],
  [{ isInProgress: true }, 'In Progress'],
])('a card with %j shows %s as the end', (props, end) => {
  const { container } = render(<AllocationCard startAt="7:00 am" {...props} />)
  expect(container.querySelector('.allocation-card-time')?.textContent).toBe(`7:00 am - ${end}`)
})
