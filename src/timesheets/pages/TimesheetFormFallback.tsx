import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'

/** Tenants without the daily log fill in the older form, which is still to come. */
export const TimesheetFormFallback = () => <Page title={t('Timesheet')} missing={t('screenToCome')} />
