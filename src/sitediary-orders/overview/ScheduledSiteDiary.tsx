import { observer } from 'mobx-react-lite'
import { AppBar } from '#/components/classic/AppBar'
import { mayLeave } from '#/components/classic/mayLeave'
import { FooterButtonBar } from '#/components/classic/FooterButtonBar'
import { Icon } from '#/components/classic/Icon'
import { Typography } from '#/components/classic/Typography'
import { useDocumentTitle } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { MessageService } from '#/util/MessageService'
import { dropDraft, saveSiteDiaryDraft, openEditing } from '../loading/drafts'
import type { OrderStore } from '../models/OrderStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { backToList } from '../parts/backToList'
import { DiaryDate } from '../parts/DiaryDate'
import { inDiary } from '../parts/inDiary'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { SiteDiarySignForm } from '../signing/SiteDiarySignForm'
import { SiteDiaryOrderSummary } from '../summary/SiteDiaryOrderSummary'
import { SiteDiaryWeather } from '../weather/SiteDiaryWeather'
import { canSign, diaryWarning } from './diaryWarning'
import { SiteDiaryTotalsBar } from './SiteDiaryTotalsBar'
import './overview.css'

/** A new diary is kept as a draft; changes of one that was handed in are lost unless it is signed again. */
async function leave(id: string): Promise<void> {
  trackSiteDiaryEvent('Scheduled Orders', 'Back')
  const editing = openEditing()
  if (editing && !editing.isDraft) {
    if (!(await mayLeave(editing.hasEdit))) return
    if (editing.hasEdit) dropDraft(id)
  } else {
    const text = t('siteDiary.saved.draft')
    void saveSiteDiaryDraft().then(
      (isKept) => isKept && MessageService.addMessage({ variant: 'success', text }),
    )
  }
  backToList()
}

function keepRemoval(): void {
  if (SiteDiaryEditState.isEditingSiteDiary) return
  trackSiteDiaryEvent('Order', 'Save')
  void saveSiteDiaryDraft()
}

/** One order's diary of a day, with the way to sign it. */
const Overview = observer(function Overview({ match }: RouteProps<'/siteDiary/:id'>) {
  const { id } = match.params
  const goBack = () => void leave(id)
  useLeaveGuard(goBack)
  useDocumentTitle(t('siteDiary.scheduledSiteDiary'))
  const order = SiteDiaryStore.selectedOrderStore
  if (!order) return null
  const isApproved = order.approvedTimesheetCount > 0
  const sign = () => {
    trackSiteDiaryEvent('Order', 'Sign')
    RouteStore.push('/siteDiary/:id/sign', { id })
  }
  return (
    <div className="site-diary-page">
      <AppBar title={t('siteDiary.scheduledSiteDiary')} onBack={goBack} />
      <DiaryDate />
      <ScheduledSiteDiaryWarning order={order} />
      <main className="site-diary-content">
        <OrderHeader />
        <SiteDiaryOrderSummary canEdit={!isApproved} onOrderChanged={keepRemoval} />
        <SiteDiaryWeather />
        {isApproved && <SiteDiarySignForm isReadOnly />}
      </main>
      <SiteDiaryTotalsBar />
      {!isApproved && (
        <FooterButtonBar
          buttons={[
            {
              buttonText: t(
                SiteDiaryEditState.isEditingSiteDiary ? 'siteDiary.getItResigned' : 'siteDiary.getItSigned',
              ),
              isDisabled: !canSign(order),
              onClick: sign,
            },
          ]}
        />
      )}
    </div>
  )
})

export const ScheduledSiteDiary = inDiary(Overview)

/** What matters most of all that speaks against the diary. */
const ScheduledSiteDiaryWarning = observer(function ScheduledSiteDiaryWarning(props: { order: OrderStore }) {
  const warning = diaryWarning(props.order)
  if (!warning) return null
  return (
    <div
      role="status"
      className={`site-diary-warning ${warning.look}`}
      data-testid={`warning-${warning.name}`}
    >
      <Icon name={warning.icon} />
      {warning.text}
    </div>
  )
})

const OrderHeader = observer(function OrderHeader() {
  const { client, project, order } = SiteDiaryStore.siteDiarySummary
  return (
    <div className="site-diary-order">
      <Typography size="xlarge">{client?.name}</Typography>
      <Typography noPadding>{project?.name}</Typography>
      <Typography color="hint">{[`#${order?.id}`, order?.description].filter(Boolean).join(' ')}</Typography>
    </div>
  )
})
