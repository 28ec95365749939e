import { useEffect, useEffectEvent, useState } from 'react'
import { Screen } from '#/components/classic/Screen'
import { forgetState, keepState, keptState } from '#/state/navigation/keptStates'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { chosenDocket } from '../dockets/chosenDocket'
import type { FormPart, OpenFormProps } from './formProps'
import { OpenTimesheetForm } from './OpenTimesheetForm'
import type { TimesheetValues } from './timesheetValues'

interface TimesheetFormProps extends Omit<OpenFormProps, keyof FormPart | 'first' | 'draft'> {
  /** What the form begins with. */
  begin: () => Promise<TimesheetValues>
}

interface Held {
  /** What it began with. */
  first: TimesheetValues
  /** Names the form that was opened. */
  draft: string
  values: TimesheetValues
}

/** As the worker left it when they went to look for a docket. */
function comeBack(name: string): Held | undefined {
  const kept = keptState(name) as Held | undefined
  const isBack = RouteStore.lastAction === 'pop' || RouteStore.lastAction === 'pop-modal'
  if (!isBack) forgetState(name)
  if (!kept || !isBack) return undefined
  const docket = chosenDocket() ?? kept.values.docket
  return { ...kept, values: { ...kept.values, docket } }
}

/** The older form of a timesheet, to write one and to correct it. */
export function TimesheetForm({ begin, ...form }: TimesheetFormProps) {
  const { name, timesheetId } = form
  const [held, setHeld] = useState(() => comeBack(name))
  const open = useEffectEvent(() => {
    chosenDocket(null)
    if (held) return
    void whileSessionLasts(async (here) => {
      const values = await here(begin())
      setHeld({ first: values, values, draft: crypto.randomUUID() })
    })
  })
  const keep = useEffectEvent(() => {
    if (held) keepState(name, held)
  })
  useEffect(() => {
    open()
    return () => keep()
  }, [])

  if (!held)
    return (
      <Screen title={timesheetId ? 'timesheet.editTimesheet' : 'timesheet.addTimesheet'}>
        <Screen.Content isLoading />
      </Screen>
    )
  const change: FormPart['change'] = (changes) =>
    setHeld((now) => {
      const values = now!.values
      return {
        ...now!,
        values: { ...values, ...(typeof changes === 'function' ? changes(values) : changes) },
      }
    })
  return <OpenTimesheetForm {...form} {...held} change={change} />
}
