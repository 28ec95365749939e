import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { forgetDraft, KeepDraft, readDraft } from '#/state/formDrafts'
import { amendState, forgetState, keepState, keptState } from '#/state/navigation/keptStates'
import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { selectedDocket } from '../dockets/selectedDocket'
import type { FormPart, OpenFormProps } from './formProps'
import { OpenTimesheetForm } from './OpenTimesheetForm'
import { hasChanges, type TimesheetValues } from './timesheetValues'

interface TimesheetFormProps extends Omit<
  OpenFormProps,
  keyof FormPart | 'first' | 'draft' | 'page' | 'onGiveUp'
> {
  /** What the form begins with; null when that can't be had. */
  begin: () => Promise<TimesheetValues | null>
  /** What it is about, where its address doesn't tell. */
  subject?: string
}

interface Held {
  /** What it began with. */
  first: TimesheetValues
  /** Names the form that was opened. */
  draft: string
  values: TimesheetValues
}

/** As the worker left it when they went to look for a docket. */
function comeBack(page: string): Held | undefined {
  const kept = keptState(page) as Held | undefined
  const isBack = RouteStore.lastAction === 'pop' || RouteStore.lastAction === 'pop-modal'
  if (!isBack) forgetState(page)
  if (!kept || !isBack) return undefined
  const docket = selectedDocket() ?? kept.values.docket
  return { ...kept, values: { ...kept.values, docket } }
}

/** The older form of a timesheet, to write one and to correct it. */
export function TimesheetForm({ begin, subject, ...form }: TimesheetFormProps) {
  const { timesheetId } = form
  const [page] = useState(() => RouteStore.currentPath!)
  const draftName = `timesheet ${subject ?? page}`
  const giveUp = () => void forgetDraft(draftName)
  const [held, setHeld] = useState(() => comeBack(page))
  const [hasFailed, setFailed] = useState(false)
  const isGone = useRef(false)
  const open = () =>
    void whileSessionLasts(async (here) => {
      setFailed(false)
      // The page may have been loaded anew, behind the camera for one.
      const { first, values: written, draft } = (await here(readDraft<Held>(draftName))) ?? {}
      if (first && written && draft) return setHeld({ first, values: written, draft })
      const values = await here(begin())
      if (values) setHeld({ first: values, values, draft: crypto.randomUUID() })
      else setFailed(true)
    })
  const enter = useEffectEvent(() => {
    selectedDocket(null)
    if (!held) open()
  })
  const keep = useEffectEvent(() => {
    if (!held) return
    keepState(page, held)
    if (!hasChanges(held.values, held.first)) giveUp()
  })
  useEffect(() => {
    isGone.current = false
    enter()
    return () => {
      isGone.current = true
      keep()
    }
  }, [])

  if (!held)
    return (
      <Screen title={timesheetId ? 'timesheet.editTimesheet' : 'timesheet.addTimesheet'}>
        <Screen.Content isLoading={!hasFailed}>{hasFailed && <FailedList onRetry={open} />}</Screen.Content>
      </Screen>
    )
  const change: FormPart['change'] = (changes) => {
    const next = (now: Held): Held => ({
      ...now,
      values: { ...now.values, ...(typeof changes === 'function' ? changes(now.values) : changes) },
    })
    if (isGone.current) amendState(page, next)
    else setHeld((now) => next(now!))
  }
  const submit = async (...given: Parameters<typeof form.submit>) => {
    const answer = await inThisSession()(form.submit(...given))
    if (answer?.success) {
      giveUp()
      // Nothing of it can be lost any more.
      setHeld((now) => now && { ...now, first: now.values })
    }
    return answer
  }
  const { image } = held.values.photo
  return (
    <>
      <KeepDraft
        name={draftName}
        values={held}
        photos={`${image?.name} ${image?.s3Path}`}
        onGone={() => {
          setHeld(undefined)
          open()
        }}
      />
      <OpenTimesheetForm {...form} {...held} {...{ page, change, submit }} onGiveUp={giveUp} />
    </>
  )
}
