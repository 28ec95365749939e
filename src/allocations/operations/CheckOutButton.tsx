/*
 * Offers the check-out, by default next to a timer of the time since check-in. `startCheckOut`
 * tracks the tap and then takes one of two ways. Without a docket, `afterRequiredForms` leads to
 * the plain check-out. With one, `checkOutWithDocket` looks for unfilled forms itself and either
 * names them in a dialog or opens the docket's check-out.
 */
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Icon } from '#/components/classic/Icon'
import { Typography } from '#/components/classic/Typography'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { getRequiredFormsMessage } from '#/forms/required/RequiredFormQueue'
import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { whileSessionLasts } from '#/state/session'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { makeFormattedDate } from '#/util/dates'
import { afterRequiredForms } from './afterRequiredForms'
import { getUnfilledRequiredForms } from './getUnfilledRequiredForms'
import { RunningTimer } from './RunningTimer'

export interface CheckOutButtonProps {
  allocation: LegacyAllocation
  /** Shows since when the worker is at work. */
  showTimer?: boolean
  /** The docket that goes along. */
  digitalDocketId?: number
}

export function CheckOutButton({ allocation, showTimer = true, digitalDocketId }: CheckOutButtonProps) {
  const { classes } = useStyles()
  const button = (
    <GlobalButton buttonText={t('CheckOut')} onClick={() => startCheckOut(allocation, digitalDocketId)} />
  )
  if (!showTimer) return button

  // The running timer and the printed time share this one value, so they cannot disagree about the
  // start.
  const start = makeFormattedDate(allocation.check_in_time, 'timeZone')
  return (
    <div className={classes.row}>
      <Icon name="timer" color="hint" />
      <div className={classes.times}>
        <RunningTimer startTime={start.getDateTime()} />
        <Typography size="small" weight="bold" color="hint" noPadding className={classes.started}>
          {`${t('Started')}: ${start.as('time')}`}
        </Typography>
      </div>
      {button}
    </div>
  )
}

/**
 * Tracks before any form is looked at, so a tap that ends at a required form counts too.
 */
function startCheckOut(allocation: LegacyAllocation, digitalDocketId?: number) {
  LegacyAnalytics.track('Allocations', 'Checkout Timesheet', 'Opened')
  const { id } = allocation
  // A docket id of 0 counts as none and takes the plain way.
  if (digitalDocketId) return checkOutWithDocket(allocation, digitalDocketId)
  return afterRequiredForms('checkout', allocation, () =>
    RouteStore.pushModal('/allocation/:id/checkout', { id }),
  )
}

/**
 * With unfilled forms this only tells which they are; the worker has to tap again once they are
 * filled in.
 */
const checkOutWithDocket = (allocation: LegacyAllocation, digitalDocketId: number) =>
  whileSessionLasts(async (here) => {
    // Three outcomes matter: a list with forms blocks the check-out, an empty list lets it go on,
    // and no list at all does nothing. Treating a missing list as empty would open the check-out
    // without knowing whether forms are due.
    const forms = await here(getUnfilledRequiredForms(allocation))
    if (forms?.length)
      void DialogStore.open({ title: 'RequiredForm', rawBody: getRequiredFormsMessage(forms) })
    else if (forms)
      RouteStore.pushModal('/allocation/:id/checkout/digitaldocket/:digital_doc_id', {
        id: allocation.id,
        digital_doc_id: digitalDocketId,
      })
  })

/**
 * `minWidth: 0` lets the times shrink below the width of their text, so a narrow row keeps room
 * for the button.
 */
const useStyles = tss.withName('CheckOutButton').create(() => ({
  row: { display: 'flex', gap: '1rem', alignItems: 'center', width: '100%' },
  times: { flex: 1, minWidth: 0 },
  started: { textTransform: 'uppercase' },
}))
