import { observer } from 'mobx-react-lite'
import { AppBar } from '#/components/classic/AppBar'
import { useDocumentTitle } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { DiaryDate } from '../parts/DiaryDate'
import { inDiary } from '../parts/inDiary'
import { SiteDiaryOrderSummary } from '../summary/SiteDiaryOrderSummary'
import { SiteDiaryWeather } from '../weather/SiteDiaryWeather'
import { SiteDiarySignForm } from './SiteDiarySignForm'
import './signing.css'

/** The whole diary once more, to be read and signed. While it is on its way nobody leaves. */
const Review = observer(function Review() {
  const { isSubmittingSiteDiary } = SiteDiaryEditState
  const goBack = () => {
    if (!SiteDiaryEditState.isSubmittingSiteDiary) RouteStore.pop()
  }
  useLeaveGuard(goBack)
  useDocumentTitle(t('siteDiary.reviewAndSign'))
  return (
    <div className="site-diary-page">
      <AppBar title={t('siteDiary.reviewAndSign')} onBack={!isSubmittingSiteDiary && goBack} />
      <DiaryDate />
      <main className="site-diary-content">
        <SiteDiaryOrderSummary canEdit={false} />
        <SiteDiaryWeather />
        <SiteDiarySignForm onCancel={() => RouteStore.pop()} />
      </main>
    </div>
  )
})

export const SiteDiaryReviewAndSign = inDiary(Review)
