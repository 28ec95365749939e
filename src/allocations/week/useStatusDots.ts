import { useCallback, useEffect, useState } from 'react'
import type { DayDots } from '#/components/classic/inputs/datepicker/CalendarMonth'
import { getAllocations } from '#/data/queryapi/reads'
import { whileSessionLasts } from '#/state/session'
import { getStatusColoursByDay } from './getStatusColoursByDay'

/** The colours of three years' days; they stay as they are when they can't be had. */
export function useStatusDots(): [dots: DayDots, reload: () => Promise<void>] {
  const [dots, setDots] = useState<DayDots>({})
  const load = useCallback(
    () =>
      whileSessionLasts(async (here) => {
        const allocations = await here(getAllocations())
        if (allocations) setDots(getStatusColoursByDay(allocations))
      }),
    [],
  )
  useEffect(() => void load(), [load])
  return [dots, load]
}
