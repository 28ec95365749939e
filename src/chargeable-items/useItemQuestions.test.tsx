/*
 * Runs `useItemQuestions` against a replaced query of the client, so nothing goes over the
 * network. A failed read has to be repeated, while the answer that there are no questions has to
 * stand.
 */
import { renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { personalClient } from '#/data/clients/GraphQLBatchClient'
import { useItemQuestions } from './useItemQuestions'

afterEach(() => vi.restoreAllMocks())

const answerWith = (answer: object) => vi.spyOn(personalClient, 'query').mockResolvedValue(answer as never)
/**
 * Null stands for a tenant with no such setting: the answer succeeds but has no rows.
 */
const settings = (value: string | null) => ({
  success: true,
  status: 200,
  body: { Settings: value === null ? [] : [{ value }] },
})

test('questions that could not be read come into the open form at the next chance', async () => {
  const fields = [{ id: '1', type: 'text', question: 'Received by', is_required: true }]
  answerWith({ success: false, status: 500, error: new TypeError('Failed to fetch'), body: null })
  const { result } = renderHook(() => useItemQuestions(true))
  // The failure must have arrived before the answer is replaced, or the retry would not be what is
  // tested.
  await waitFor(() => expect(result.current).toBeNull())
  answerWith(settings(JSON.stringify({ fields })))
  window.dispatchEvent(new Event('focus'))
  await waitFor(() => expect(result.current).toEqual({ fields }))
})

test('a tenant without questions is asked once', async () => {
  const query = answerWith(settings(null))
  const { result } = renderHook(() => useItemQuestions(true))
  await waitFor(() => expect(result.current).toEqual({}))
  // The event that brings the retry above must not cause a second query here.
  window.dispatchEvent(new Event('focus'))
  expect(query).toHaveBeenCalledOnce()
})
