import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { Accordion } from '#/components/classic/Accordion'
import { DetailRowList } from '#/components/classic/DetailRowList'
import { CancelButton } from '#/components/classic/CancelButton'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { DatePickerInput } from '#/components/classic/inputs/datepicker/DatePickerInput'
import { NumberInput } from '#/components/classic/inputs/NumberInput'
import { TextInput } from '#/components/classic/inputs/TextInput'
import { Screen } from '#/components/classic/Screen'
import { askBeforeLeaving } from '#/components/classic/mayLeave'
import { Typography } from '#/components/classic/Typography'
import { selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { getLegacyTotalTime } from '#/data/queryapi/legacyTime'
import { arrivedFrom } from '#/data/queryapi/writes/timesheets'
import { useKeyboardVisible } from '#/device/useKeyboard'
import { SignatureInput } from '#/dockets/editor/SignatureInput'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { usePicturesComing } from '#/state/media'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate, wrapDateTime } from '#/util/dates'
import { serverNow } from '#/util/serverTime'
import { ActivityRows } from './ActivityRows'
import { AllowanceChoices, AssetChoices } from './CheckedRecords'
import { DocketsSection } from './DocketsSection'
import { EntityChoices } from './EntityChoices'
import type { OpenFormProps } from './formProps'
import { useOverlaps } from './overlaps'
import { problemsOf } from './timesheetProblems'
import { breakMinutes, hasChanges, maxCommentLength } from './timesheetValues'
import { useTimesheetSubmission } from './useTimesheetSubmission'
import './timesheetForm.css'

/** Where a docket is chosen. */
const docketPages = [
  '/timesheets/order/:orderId/add/docket/:search?',
  '/timesheets/:clientId/add/docket/:search?',
  '/timesheets/add/docket/:id/details',
] as const

const minutesSince = (time: string) => (serverNow() - Date.parse(time)) / 60_000

export const OpenTimesheetForm = observer(function OpenTimesheetForm(props: OpenFormProps) {
  const {
    first,
    values,
    change,
    page,
    timesheetId,
    draft,
    findTaken = () => arrivedFrom(draft),
    orderId,
    allocation,
    isCheckOut = false,
    analytics,
  } = props
  const { isOfManyOrders = false } = props
  const isOn = (setting: string) => AppStore.settingIsTrue(setting)
  const track = (label: string) => LegacyAnalytics.track(...analytics, label)
  const part = { values, change, track }
  const isLooseTimesheet = !orderId && !isOfManyOrders
  const userIds = props.userIds ?? [AppStore.user!.user_id]
  const overlaps = useOverlaps(values, { userIds, timesheetId, findTaken }, !isCheckOut)
  const hasBreak = !isCheckOut || isOn(PlatformSettingKey.showCheckoutBreaktime)
  const checkedInAt = isCheckOut && allocation?.check_in_time
  const problems = problemsOf(values, {
    isLooseTimesheet,
    isCheckOut,
    // A break that nobody can see here keeps nobody from going home.
    workedMinutes: hasBreak ? (checkedInAt ? minutesSince(checkedInAt) : undefined) : Infinity,
    hasOverlaps: overlaps.hasOverlaps,
  })
  const { isSubmitting, send, close } = useTimesheetSubmission(props)
  const [isTyping] = useKeyboardVisible()
  const isWaiting = usePicturesComing()
  useEffect(() => void AppStore.getLocationService().refreshGeolocation(), [])

  const canSubmit = !isSubmitting && !overlaps.isChecking && problems.every(({ isHarmless }) => isHarmless)
  return (
    <Screen
      title={timesheetId ? 'timesheet.editTimesheet' : 'timesheet.addTimesheet'}
      location={page}
      rememberScroll
      waiting={isSubmitting}
      // What is on its way arrives without them, or is found here again.
      onLeave={
        !isSubmitting &&
        (hasChanges(values, first) || isWaiting) &&
        askBeforeLeaving({ inner: docketPages, giveUp: props.onGiveUp })
      }
    >
      <Screen.Content>
        {props.workers && (
          <DetailRowList
            rows={[
              { label: 'common.worker.plural', text: props.workers.join(', ') },
              // Else it is chosen below.
              { label: 'Project', text: !isLooseTimesheet && values.project?.name },
            ]}
          />
        )}
        <div className="timesheet-form-section">
          <DatePickerInput
            label="Date"
            date={values.date}
            isDisabled={!isLooseTimesheet}
            lastDay={makeFormattedDate().as('datePicker')}
            onDateChange={(date) => {
              track('Edit Date')
              if (FeatureFlags.appEnableDailyLog.isEnabled()) selectedDailyLogDate(date)
              change({ date })
            }}
          />
          {isLooseTimesheet && <EntityChoices {...part} />}
          {isLooseTimesheet && (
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
              // A try that did not get through counts: whoever has worked on since can see it.
              {
                label: 'CheckOut',
                text: values.triedAt && wrapDateTime(DateTime.fromMillis(values.triedAt)).as('time'),
              },
            ]}
          />
        )}
        <Accordion>
          {hasBreak && (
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
          <Accordion.Item
            title="Dockets"
            icon="docket"
            initiallyOpen={!!values.docket || !!values.photo.image}
          >
            <DocketsSection {...part} orderId={orderId} />
          </Accordion.Item>
          {isOn(PlatformSettingKey.requireTimesheetSignature) && (
            <Accordion.Item title="Signature" icon="signature" initiallyOpen={!isLooseTimesheet}>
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
          <CancelButton
            isDisabled={isSubmitting}
            onClick={() => {
              track('Cancelled')
              RouteStore.leaveFor(close)
            }}
          />
          <GlobalButton
            buttonText={t(timesheetId ? 'Save' : 'Add')}
            isDisabled={!canSubmit || isWaiting}
            onClick={() => send(overlaps.check)}
          />
        </Screen.ToolbarButtons>
      )}
    </Screen>
  )
})
