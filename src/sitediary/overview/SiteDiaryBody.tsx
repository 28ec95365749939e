/*
 * Lays out the content of a diary from top to bottom, from its order and hours down to the
 * signatures. It keeps no state of its own: the diary, its timesheets and the weather come from
 * the page, and most sections get the same pair of identifier and diary. What it decides itself is
 * which times the day shows, where the buttons of the timesheet summary lead, and whether progress
 * or plain quantities are recorded, which depends on a feature flag.
 */
import { Divider } from '#/components/kit/Divider'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { SignOffSignatures } from '#/components/signature/SignOffSignatures'
import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { TimesheetOverview } from '#/timesheets/cards/Overview'
import { ChargeableItemsSection } from '../items/ChargeableItemsSection'
import { getTimesheetsTimeRange } from '../linkedTimesheets'
import { NotesSection } from '../notes/NotesSection'
import { DiaryOrder } from '../parts/DiaryOrder'
import { ProgressTrackingSection } from '../progress/ProgressTrackingSection'
import { QuantitiesSection } from '../quantities/QuantitiesSection'
import { AdditionalQuestionsSection } from '../questions/AdditionalQuestionsSection'
import { formatSiteDiaryIdentifier, type SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { allocationsToWrite } from '../untrackedWorkers'
import type { SiteDiaryData } from '../useSiteDiary'
import type { useAutoWeather } from '../weather/useAutoWeather'
import { WeatherSection } from '../weather/WeatherSection'
import { TimesheetsSummary } from './TimesheetsSummary'

/**
 * The diary is passed beside data because here it has to exist, which the page makes sure of
 * before it renders the body.
 */
interface SiteDiaryBodyProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  data: SiteDiaryData
  siteDiary: SupervisorSiteDiaryFragment
  /**
   * Looked up once by the page, which needs the same result for signing off.
   */
  weather: ReturnType<typeof useAutoWeather>
}

/** The sections of a diary, each of which saves by itself. */
export function SiteDiaryBody({ siteDiaryIdentifier, data, siteDiary, weather }: SiteDiaryBodyProps) {
  const { offline } = useOffline()
  const { linkedTimesheets, trackingAllocations } = data
  const hasTimesheets = linkedTimesheets.length > 0
  // Planned shifts count only while no timesheet is linked. With one from 07:30 to 15:00 and a
  // shift from 07:00 to 16:00 the day shows 07:30 to 15:00; without the timesheet it shows 07:00
  // to 16:00.
  const [startAt, endAt] = getTimesheetsTimeRange(linkedTimesheets, hasTimesheets ? [] : trackingAllocations)
  // The routes take order and date as one text, the same that the page has parsed.
  const params = {
    siteDiaryIdentifier: formatSiteDiaryIdentifier(siteDiaryIdentifier.orderId, siteDiaryIdentifier.date),
  }
  // Also the target of adding when there are timesheets outside the diary and no allocation is
  // left to write: two unlinked ones and no allocation open the list, while a single allocation to
  // write leads to the bulk page.
  const openList = () => RouteStore.push('/siteDiary-next/:siteDiaryIdentifier/timesheets', params)
  // The weather section is not given this pair, as it takes the looked-up and the manual weather
  // separately.
  const section = { siteDiaryIdentifier, siteDiary }
  return (
    <>
      <InlineNotice severity="info" message={offline ? t('offline.menuHint') : null} />
      <DiaryOrder order={siteDiary.order} />
      <TimesheetOverview
        title={t('timesheet.overview.title')}
        date={siteDiary.date}
        startAt={startAt}
        endAt={endAt}
        workHours={siteDiary.payableHours ?? 0}
        breakHours={siteDiary.breakHours ?? 0}
      />
      {hasTimesheets && <Divider />}
      <TimesheetsSummary
        data={data}
        onAddClick={() =>
          // What was taken out before is put back from the list.
          data.unlinkedTimesheets.length > 0 && allocationsToWrite(data).length === 0
            ? openList()
            : RouteStore.push('/siteDiary-next/:siteDiaryIdentifier/timesheets/bulk/', params)
        }
        onSummaryClick={openList}
      />
      {FeatureFlags.order_progress_tracking.isEnabled() ? (
        <ProgressTrackingSection {...section} />
      ) : (
        <QuantitiesSection {...section} />
      )}
      <AdditionalQuestionsSection {...section} />
      <ChargeableItemsSection {...section} />
      <NotesSection {...section} />
      <WeatherSection
        siteDiaryIdentifier={siteDiaryIdentifier}
        loading={weather.loading}
        weather={weather.weather}
        manualWeather={siteDiary.manualWeather}
      />
      <SignOffSignatures
        signed={{
          ...siteDiary,
          signature: siteDiary.supervisorSignature,
          signatureName: siteDiary.supervisorSignatureName,
        }}
      />
    </>
  )
}
