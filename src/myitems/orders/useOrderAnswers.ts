import { useRef, useState } from 'react'
import { getProjectLocation } from '#/data/queryapi/reads/orders'
import type { FormChange } from '#/forms-engine'
import { newOrder, type OrderAnswers } from './createOrderFields'

/** The form's answers; a chosen project brings its address along. */
export function useOrderAnswers() {
  const [answers, setAnswers] = useState<Readonly<Record<string, unknown>>>(() => ({ ...newOrder() }))
  const newest = useRef(answers as unknown as OrderAnswers)
  const keep = (next: OrderAnswers) => {
    newest.current = next
    setAnswers({ ...next })
  }

  const bringAddress = async (projectId: string) => {
    const { location: before } = newest.current
    const project = await getProjectLocation(projectId)
    const location = project?.address?.full_address
    const { current } = newest
    if (location && current.project?.value === projectId && current.location === before)
      keep({ ...current, location })
  }

  const change = (value: Record<string, unknown>, { id }: Partial<FormChange> = {}) => {
    const next = value as unknown as OrderAnswers
    if (id === 'client') keep({ ...next, project: null, location: '', contacts: null })
    else if (id !== 'project') keep(next)
    else if (!next.project) keep({ ...next, location: '', contacts: null })
    else {
      keep({ ...next, contacts: null })
      void bringAddress(next.project.value)
    }
  }
  return { answers, change, newest }
}
