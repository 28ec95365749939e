import { useEffect, useEffectEvent, useRef } from 'react'
import { helpCircle } from 'ionicons/icons'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { getFormsOfAllocation, type GetFormsOfAllocationQuery } from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { tryReading } from '#/data/reading/reading'
import { requiredFormsCheckCanceled } from '#/forms/required/afterForm'
import {
  getAllocationFormRoute,
  getPendingRequiredForms,
  type PendingRequiredForm,
} from '#/forms/required/allocationForms'
import { useIsHere, useOneAtATime, useSteady } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { type Here, whileSessionLasts } from '#/state/session'
import { sessionVar } from '#/util/sessionVar'
import { inTime } from '#/util/wait'

/** Nobody waits longer for a server that may not answer at all. */
const PATIENCE_MS = 5000

type WithForms = Omit<
  NonNullable<GetFormsOfAllocationQuery['trackingAllocation']>,
  '__typename' | 'nonRequiredForms'
>

/** The forms of these shifts that the worker has still to fill in. */
const pendingFormsOf = (allocations: readonly WithForms[]): PendingRequiredForm[] =>
  allocations.flatMap(
    ({ requiredForms, myFormResults, collaborativeOrderFormResults, trackingAllocationId }) =>
      getPendingRequiredForms(
        requiredForms ?? [],
        [...(myFormResults ?? []), ...(collaborativeOrderFormResults ?? [])],
        trackingAllocationId,
      ),
  )

/** These shifts as the server has them now. */
async function readShiftsAnew(allocations: readonly WithForms[]): Promise<WithForms[]> {
  const answers = await Promise.all(allocations.map(({ id }) => readAnew(getFormsOfAllocation, { id })))
  return answers.flatMap(({ trackingAllocation }) => trackingAllocation ?? [])
}

function openForm({ form, formResult, allocationId }: PendingRequiredForm): void {
  requiredFormsCheckCanceled(true)
  const { route, params } = getAllocationFormRoute({
    formId: form.id,
    resultId: formResult?.id,
    status: formResult ? 'Pending Submission' : 'Required',
    trackingAllocationDbId: allocationId,
  })
  RouteStore.push(route, params)
}

function messageFor(forms: readonly PendingRequiredForm[]): string {
  const titles = [...new Set(forms.map(({ form }) => form.title))]
  const last = titles.pop()!
  return titles.length === 0
    ? t('dailyLog.requiredFormDialog.body.singlePrimary', last)
    : t('dailyLog.requiredFormDialog.body.multiplePrimary', `${titles.join(', ')} ${t('and')} ${last}`)
}

/** What is being submitted while its page is gone, because the worker is filling in a form. */
const interrupted = sessionVar<{ subject: string; seen: unknown } | null>(null)

interface RequiredFormsOptions<Seen> {
  /** Names what is submitted: only the same goes on after a form. */
  subject: string
  allocations: readonly WithForms[]
  /** Nothing is missing. `seen` as it was given to `start`. */
  onComplete: (seen: Seen) => void
}

/**
 * Leads the worker through the required forms of some shifts, and then on with what they are required for: after each
 * form the page opens anew and takes up the thread, unless the worker has walked away from the form. What they had `seen` when
 * they began goes along: nobody looks at the page again before they sign.
 */
export function useRequiredFormsCheck<Seen>({
  subject,
  allocations,
  onComplete,
}: RequiredFormsOptions<Seen>) {
  const isHere = useIsHere()
  const oneAtATime = useOneAtATime()
  const lead = async (here: Here, seen: Seen, isAsked: boolean) => {
    let pending = pendingFormsOf(allocations)
    // What seems to be missing may have been handed in on another device since the page was read.
    if (pending.length > 0 && !OfflineStore.isOffline) {
      const newest = await here(inTime(tryReading(readShiftsAnew(allocations)), PATIENCE_MS))
      if (!isHere()) return
      // Without an answer they are asked for as without a connection: whoever has handed one in knows of it.
      if (newest?.success) pending = pendingFormsOf(newest.data)
    }
    if (pending.length === 0) return onComplete(seen)
    const open = () => {
      interrupted({ subject, seen })
      openForm(pending[0]!)
    }
    if (isAsked) return open()
    openGlobalDialog({
      header: t('RequiredForm'),
      icon: { icon: helpCircle, color: 'primary' },
      message: messageFor(pending),
      primaryButton: { text: t('Start'), onClick: open },
      secondaryButton: { text: t('Cancel') },
    })
  }
  const goOn = useSteady(
    (seen: Seen, isAsked: boolean) =>
      void oneAtATime(() => whileSessionLasts((here) => lead(here, seen, isAsked))),
  )
  const hasLooked = useRef(false)
  const takeUpThread = useEffectEvent(() => {
    const thread = interrupted()
    if (hasLooked.current || thread?.subject !== subject) return
    hasLooked.current = true
    interrupted(null)
    if (!requiredFormsCheckCanceled()) goOn(thread.seen as Seen, true)
  })
  useEffect(() => takeUpThread(), [])
  return { start: (seen: Seen) => goOn(seen, false) }
}
