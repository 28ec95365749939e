import { useState } from 'react'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'
import { serverNow } from '#/util/serverTime'
import { withPicture } from './docketPhoto'
import type { OpenFormProps } from './formProps'
import { toPayload } from './timesheetValues'

/** Sends it under the eyes of the worker, once at a time. */
export function useTimesheetSubmission({
  first,
  draft,
  values,
  change,
  timesheetId,
  submit,
  onClose,
  analytics,
}: OpenFormProps) {
  const [isSubmitting, setSubmitting] = useState(false)
  const close = onClose ?? RouteStore.stepBack

  const send = (findOverlaps: () => Promise<boolean>) =>
    whileSessionLasts(async (here) => {
      const { actionId } = RouteStore
      if (await here(findOverlaps())) return
      const triedAt = values.triedAt ?? serverNow()
      change({ triedAt })
      const position = await here(AppStore.getLocationService().getGeolocation())
      const photo = await here(withPicture(values.photo, first.photo))
      const answer = await here(submit(toPayload({ ...values, photo }, position), draft, first, triedAt))
      AnalyticsTracker.track('SubmitTimesheet')
      if (answer?.success !== true) return
      LegacyAnalytics.track(...analytics, 'Submitted')
      const body = timesheetId ? 'timesheet.updateSuccess' : 'timesheet.createSuccess'
      await here(DialogStore.open({ title: 'Success', body }))
      // The worker may have left the page meanwhile.
      if (RouteStore.actionId === actionId) close()
    })

  return {
    isSubmitting,
    close,
    send: async (findOverlaps: () => Promise<boolean>) => {
      LegacyAnalytics.track(...analytics, analytics[1] === 'New Team Timesheet' ? 'Add' : 'Submitted')
      setSubmitting(true)
      try {
        await send(findOverlaps)
      } catch (error) {
        MessageService.addMessage({ text: errorText(error), variant: 'error' })
      } finally {
        setSubmitting(false)
      }
    },
  }
}
