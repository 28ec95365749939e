import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { Accordion } from '#/components/classic/Accordion'
import { DetailRowList } from '#/components/classic/DetailRowList'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { DatePickerInput } from '#/components/classic/inputs/datepicker/DatePickerInput'
import { NumberInput } from '#/components/classic/inputs/NumberInput'
import { TextInput } from '#/components/classic/inputs/TextInput'
import { Screen } from '#/components/classic/Screen'
import { Typography } from '#/components/classic/Typography'
import { getLegacyTotalTime } from '#/data/queryapi/legacyTime'
import type { LegacyAllocation } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { useKeyboardVisible } from '#/device/useKeyboard'
import { SignatureInput } from '#/dockets/editor/SignatureInput'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { RoutePattern } from '#/state/navigation/routes'
import { whileSessionLasts } from '#/state/session'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { makeFormattedDate } from '#/util/dates'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'
import { ActivityRows } from './ActivityRows'
import { AllowanceChoices, AssetChoices } from './CheckedRecords'
import { withPicture } from './docketPhoto'
import { DocketsSection } from './DocketsSection'
import { EntityChoices } from './EntityChoices'
import type { FormPart } from './FormPart'
import { useOverlaps } from './overlaps'
import { problemsOf } from './timesheetProblems'
import {
  breakMinutes,
  maxCommentLength,
  toPayload,
  type SubmittedTimesheet,
  type TimesheetValues,
} from './timesheetValues'
import './timesheetForm.css'

export interface OpenFormProps extends FormPart {
  /** What it began with. */
  first: TimesheetValues
  /** Its route: what was written waits under it while the worker looks for a docket. */
  name: RoutePattern
  /** Of the timesheet that is corrected. */
  timesheetId?: number
  /** Settles whom and what it is about, and its day. */
  orderId?: EntityId
  /** Several orders do so. */
  isOfManyOrders?: boolean
  /** The shift of one worker. */
  allocation?: LegacyAllocation
  /** The check-in and the check-out are its times. */
  isCheckOut?: boolean
  /** Whose it is, when not the user's own. */
  userIds?: readonly EntityId[]
  /** Category and view. */
  analytics: readonly [category: string, view: string]
  /** Gives whether it was taken, and tells the user why not. */
  submit: (timesheet: SubmittedTimesheet) => Promise<{ success?: boolean } | undefined>
  /** Where it leads from here, when not back. */
  onClose?: () => void
}

/** Sends it under the eyes of the worker, once at a time. */
function useSubmission({ first, values, timesheetId, submit, onClose, analytics }: OpenFormProps) {
  const [isSubmitting, setSubmitting] = useState(false)
  const tried = useRef<TimesheetValues>(null)
  const close = onClose ?? RouteStore.back

  const send = (findOverlaps: () => Promise<boolean>) =>
    whileSessionLasts(async (here) => {
      const { actionId } = RouteStore
      // What was sent before may have arrived: it would overlap itself.
      if (tried.current !== values && (await here(findOverlaps()))) return
      const position = await here(AppStore.getLocationService().getGeolocation())
      const photo = await here(withPicture(values.photo, first.photo))
      tried.current = values
      const answer = await here(submit(toPayload({ ...values, photo }, position)))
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

export const OpenTimesheetForm = observer(function OpenTimesheetForm(props: OpenFormProps) {
  const { values, change, name, timesheetId, orderId, allocation, isCheckOut = false, analytics } = props
  const { isOfManyOrders = false } = props
  const isOn = (setting: string) => AppStore.settingIsTrue(setting)
  const track = (label: string) => LegacyAnalytics.track(...analytics, label)
  const part = { values, change, track }
  const isLoose = !orderId && !isOfManyOrders
  const userIds = props.userIds ?? [AppStore.user!.user_id]
  const overlaps = useOverlaps(values, { userIds, timesheetId }, !isCheckOut)
  const problems = problemsOf(values, { isLoose, isCheckOut, hasOverlaps: overlaps.hasOverlaps })
  const { isSubmitting, send, close } = useSubmission(props)
  const [isTyping] = useKeyboardVisible()
  useEffect(() => void AppStore.getLocationService().refreshGeolocation(), [])

  const canSubmit = !isSubmitting && !overlaps.isChecking && problems.every(({ isHarmless }) => isHarmless)
  return (
    <Screen
      title={timesheetId ? 'timesheet.editTimesheet' : 'timesheet.addTimesheet'}
      location={name}
      rememberScroll
      waiting={isSubmitting}
    >
      <Screen.Content>
        <div className="timesheet-form-section">
          <DatePickerInput
            label="Date"
            date={values.date}
            isDisabled={!isLoose}
            onDateChange={(date) => {
              track('Edit Date')
              change({ date })
            }}
          />
          {isLoose && <EntityChoices {...part} />}
          {isLoose && (
            <TextInput
              label="Location"
              value={values.location}
              rows={2}
              autoExpand
              onChange={(location) => change({ location })}
            />
          )}
        </div>
        {isCheckOut && (
          <DetailRowList
            rows={[
              {
                label: 'CheckIn',
                text:
                  allocation?.check_in_time &&
                  makeFormattedDate(allocation.check_in_time, 'timeZone').as('time'),
              },
            ]}
          />
        )}
        <Accordion>
          {(!isCheckOut || isOn(PlatformSettingKey.showCheckoutBreaktime)) && (
            <Accordion.Item title="Activities" icon="time" initiallyOpen>
              <div className="timesheet-form-section">
                {!isCheckOut && <ActivityRows {...part} states={overlaps.states} />}
                <NumberInput
                  label="common.BreakTime"
                  value={values.breakTime}
                  minValue={0}
                  onChange={(breakTime) => {
                    track('Edit Break Time')
                    change({ breakTime })
                  }}
                />
                {!isCheckOut && (
                  <Typography>
                    {`${t('TotalTime')}: ${getLegacyTotalTime(values.activities, breakMinutes(values))}`}
                  </Typography>
                )}
              </div>
            </Accordion.Item>
          )}
          {!!allocation?.my_assets.length && (
            <Accordion.Item title="Assets" icon="asset">
              <AssetChoices {...part} assets={allocation.my_assets.map(({ asset }) => asset)} />
            </Accordion.Item>
          )}
          {isOn(PlatformSettingKey.showAllowances) && (
            <Accordion.Item title="Allowances" icon="dollar">
              <AllowanceChoices {...part} />
            </Accordion.Item>
          )}
          <Accordion.Item title="Dockets" icon="docket" initiallyOpen={!!values.docket}>
            <DocketsSection {...part} orderId={orderId} />
          </Accordion.Item>
          {isOn(PlatformSettingKey.requireTimesheetSignature) && (
            <Accordion.Item title="Signature" icon="signature" initiallyOpen={!isLoose}>
              <div className="timesheet-form-section">
                <SignatureInput
                  name={values.signatureName}
                  signature={values.signature}
                  onNameChange={(signatureName) => change({ signatureName })}
                  onSignatureChange={(signature) => change({ signature })}
                />
              </div>
            </Accordion.Item>
          )}
          {!OfflineStore.isOffline && (
            <Accordion.Item title="timesheet.emailthistimesheet" icon="email">
              <div className="timesheet-form-section">
                <TextInput
                  label="Email"
                  inputMode="email"
                  value={values.email}
                  onChange={(email) => change({ email })}
                />
              </div>
            </Accordion.Item>
          )}
        </Accordion>
        <div className="timesheet-form-section">
          <TextInput
            label="Comments"
            value={values.comments}
            rows={3}
            autoExpand
            onChange={(comments) => change({ comments: comments.slice(0, maxCommentLength) })}
          />
          <Typography size="small" color="hint">
            {`${t('Characters')} ${values.comments.length} / ${maxCommentLength}`}
          </Typography>
        </div>
      </Screen.Content>
      {!isTyping && (
        <Screen.ToolbarButtons grow helper={problems.at(-1)}>
          <GlobalButton
            buttonText={t('Cancel')}
            variant="ghost"
            color="secondary"
            isDisabled={isSubmitting}
            onClick={() => {
              track('Cancelled')
              close()
            }}
          />
          <GlobalButton
            buttonText={t(timesheetId ? 'Save' : 'Add')}
            isDisabled={!canSubmit}
            onClick={() => void send(overlaps.check)}
          />
        </Screen.ToolbarButtons>
      )}
    </Screen>
  )
})
