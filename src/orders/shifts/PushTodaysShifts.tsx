/*
 * Offers the push as a button and tells how it went. A refusal is known before the tap and opens
 * an error dialog straight away; otherwise a dialog with texts for confirming, loading and success
 * goes around the push that the parent passes in. The outcome of that push is turned into the
 * success or the error that the dialog tells.
 */
import { IonButton } from '@ionic/react'
import { DateTime } from 'luxon'
import { classNames } from '#/components/kit/classNames'
import { openErrorDialog } from '#/components/kit/openErrorDialog'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { t } from '#/foundation/texts/translator'
import { dateInWords } from '#/util/inWords'
import type { PushOutcome } from './pushShifts'
import { PushShiftsAnimation } from './PushShiftsAnimation'
import './PushTodaysShifts.css'

interface PushTodaysShiftsProps {
  /** Why it can't be done: told instead of doing it. */
  refusal: string | null
  /**
   * Its outcome is more than yes or no, since a push can also meet the work of others.
   */
  onPush: () => Promise<PushOutcome>
}

const text = (name: string, ...day: string[]) => t(`orderShifts.pushOrderDialog.${name}`, ...day)

/** Today's work goes on tomorrow, and all that comes later moves out by a day. */
export function PushTodaysShifts({ refusal, onPush }: PushTodaysShiftsProps) {
  const day = dateInWords(DateTime.now(), 'ccc d LLL')
  const push = () =>
    runBehindDialog(
      {
        headerConfirm: text('title'),
        messageConfirm: text('text', day),
        confirmDialogContentProps: {
          icon: undefined,
          illustration: <PushShiftsAnimation />,
          secondaryMessage: text('subtext'),
          strongSecondaryMessage: true,
        },
        headerLoading: text('loading.text'),
        messageLoading: text('loading.message', day),
        messageSuccess: text('success.message'),
      },
      async () => {
        const outcome = await onPush()
        // Only "done" counts as success. "crossed" is told as an error although the push went
        // through, because the planner has to look at the plan again. "failed" reads
        // `error.message`; the other outcomes have texts under their own names, such as
        // `changed.message`.
        if (outcome === 'done') return { success: true }
        return { success: false, error: text(`${outcome === 'failed' ? 'error' : outcome}.message`) }
      },
    )
  // A refused button gets a class but isn't disabled, since the tap is what tells the reason.
  return (
    <IonButton
      className={classNames(refusal && 'push-refused')}
      onClick={() => (refusal ? openErrorDialog(refusal) : void push())}
    >
      {text('button')}
    </IonButton>
  )
}
