/*
 * Shows the diary of one order and day as a page, with deleting at the top and signing off at the
 * bottom. The route parameter names the diary, useSiteDiary delivers its data, and useAutoWeather
 * works from that data. Body and footer share these results, so both speak of the same diary and
 * weather.
 */
import { IonButton } from '@ionic/react'
import { useState } from 'react'
import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { TimesheetOverviewSkeleton } from '#/timesheets/cards/Overview'
import { SignOffButton } from '../signoff/SignOffButton'
import { parseSiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { useSiteDiary } from '../useSiteDiary'
import { useAutoWeather } from '../weather/useAutoWeather'
import { askToDelete } from './askToDelete'
import { leaveSiteDiary } from './leaveSiteDiary'
import { SiteDiaryBody } from './SiteDiaryBody'

/** What a supervisor records of one order on one day. */
export function SiteDiary({ match }: RouteProps<'/siteDiary-next/:siteDiaryIdentifier'>) {
  const siteDiaryIdentifier = parseSiteDiaryIdentifier(match.params.siteDiaryIdentifier)
  const data = useSiteDiary(siteDiaryIdentifier)
  const weather = useAutoWeather(data)
  const { siteDiary, loading, refetch } = data
  const [isAsking, setAsking] = useState(false)
  const shared = { siteDiaryIdentifier, data }
  // The skeleton stands in only while there is no diary: a reload that still has one leaves it on
  // the page. Deleting is offered once the diary is begun, signing off until it bears a signature.
  return (
    <Page
      title={t('siteDiary.overview')}
      className="ion-padding"
      onBack={leaveSiteDiary}
      onRefresh={refetch}
      loading={!siteDiary && loading && <TimesheetOverviewSkeleton />}
      missing={!siteDiary && t('siteDiary.overview.missing')}
      actions={
        siteDiary &&
        siteDiary.status !== 'NOT_STARTED' && (
          <IonButton
            fill="clear"
            disabled={loading || isAsking}
            onClick={() => {
              // Keeps the button disabled until askToDelete settles, however it ends, so that a
              // second tap can't ask twice.
              setAsking(true)
              void askToDelete(siteDiaryIdentifier).finally(() => setAsking(false))
            }}
          >
            {t('siteDiary.delete')}
          </IonButton>
        )
      }
      footer={
        siteDiary &&
        !siteDiary.supervisorSignature && (
          <SignOffButton
            {...shared}
            siteDiary={siteDiary}
            findWeather={weather.findWeather}
            onSubmitted={leaveSiteDiary}
          />
        )
      }
    >
      {siteDiary && <SiteDiaryBody {...shared} siteDiary={siteDiary} weather={weather} />}
    </Page>
  )
}
