/*
 * Picks one of three banners by `lockBannerType`. Only the last passes `onRefresh` on, so while a
 * refresh runs, or after the other's submission, there is nothing to tap.
 */
import { t } from '#/foundation/texts/translator'
import { FormBanner } from './FormBanner'
import type { LockedByOther } from './FormResultEditor'

/** Who else is at the form, and the way to ask again. */
export function LockBanner({ lockBannerType, holder, onRefresh }: LockedByOther) {
  if (lockBannerType === 'refreshingLock')
    return (
      <FormBanner icon="load" isTurning look="locked">
        {t('forms.banner.refreshing')}
      </FormBanner>
    )
  if (lockBannerType === 'submittedWhileLocked')
    return (
      <FormBanner icon="selectedCircle" look="locked">
        {t('forms.banner.submittedWhileLocked')}
      </FormBanner>
    )
  // Without a holder the label and the name stay empty, and the warning still shows.
  return (
    <FormBanner icon="lock" look="locked" onClick={onRefresh}>
      {holder?.type?.label} <b>{holder?.full_name}</b> {t('forms.banner.lockWarning')}{' '}
      {t('forms.banner.pleaseWait')} <b>{t('forms.banner.tapToUpdate')}</b>
    </FormBanner>
  )
}
