import { act, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import type { OpenFormProps } from './formProps'
import type { TimesheetValues } from './timesheetValues'
import { useTimesheetSubmission } from './useTimesheetSubmission'

test('whoever taps again after a lost answer hands it in as of the first tap', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'performance'], now: new Date('2024-05-06T15:30:00Z') })
  const submit = vi.fn<OpenFormProps['submit']>(async () => ({ success: false }))
  const first = { photo: { image: null }, assets: [], allowances: [], activities: [] } as never
  const { result } = renderHook(() => {
    const [values, setValues] = useState<TimesheetValues>(first)
    const change: OpenFormProps['change'] = (changes) => setValues({ ...values, ...changes })
    return useTimesheetSubmission({
      first,
      draft: 'form',
      values,
      change,
      submit,
      analytics: ['', ''],
      page: '/',
      onGiveUp: vi.fn(),
    })
  })
  const tap = () => act(() => result.current.send(async () => false))
  await tap()
  vi.setSystemTime(new Date('2024-05-06T17:30:00Z'))
  await tap()
  vi.useRealTimers()
  const [one, other] = submit.mock.calls.map(([, , , triedAt]) => triedAt)
  expect([submit.mock.calls.length, other]).toEqual([2, one])
})
