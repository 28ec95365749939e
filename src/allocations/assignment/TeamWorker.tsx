import { IonIcon, IonList, IonText } from '@ionic/react'
import { moon, personCircle } from 'ionicons/icons'
import { AvatarImage } from '#/components/kit/AvatarImage'
import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import { ItemField } from '#/components/kit/ItemField'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { Page } from '#/components/kit/Page'
import { SectionHeader } from '#/components/kit/SectionHeader'
import type { TeamFragment } from '#/data/dashboard/documents'
import { openExternal } from '#/device/browser'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { formatTimeRange, isoDatePart } from '#/util/dates'
import { readCachedAsset } from '../asset/readCachedAsset'
import { AllocationStatusRow } from './AllocationStatusRow'
import { useCachedTeam } from './useCachedTeam'
import './assignment.css'

/** One of the crew: how to reach them, and what they do in the same order. */
export function TeamWorker({ match }: RouteProps<'/allocations-two/:id/team/workers/:workerId'>) {
  const { id, workerId } = match.params
  const found = useCachedTeam(id)?.workers?.find(({ worker }) => worker?.id === workerId)
  const worker = found?.worker
  if (!worker)
    return (
      <Page title="">
        <div className="team-worker-missing">
          <IonIcon icon={personCircle} aria-hidden="true" />
          {t('dailyLog.team.teamWorker.unableToLoad')}
        </div>
      </Page>
    )
  const { fullName, avatarUrl, contactPhone, email } = worker
  return (
    <Page title={fullName ?? ''} className="ion-padding">
      <InitialsAvatar src={avatarUrl} alt={fullName ?? ''} className="team-worker-avatar" />
      {(contactPhone || email) && (
        <>
          <SectionHeader text={t('ContactDetails')} />
          <IonList className="card-list">
            {contactPhone && (
              <ItemSelectField
                noChevron
                label={t('Mobile')}
                value={contactPhone}
                noLine={!email}
                onClick={() => openExternal(`tel:${contactPhone}`)}
              />
            )}
            {email && (
              <ItemSelectField
                noChevron
                noLine
                label={t('Email')}
                value={email}
                onClick={() => openExternal(`mailto:${email}`)}
              />
            )}
          </IonList>
        </>
      )}
      <SectionHeader text={t('dailyLog.team.teamWorker.allocationDetails')} />
      {found.trackingAllocations?.map((allocation) => (
        <WorkerAllocation key={allocation.id} allocation={allocation} />
      ))}
    </Page>
  )
}

type Worker = NonNullable<TeamFragment['workers']>[number]
type Allocation = NonNullable<Worker['trackingAllocations']>[number]

/** What is not known has no row. */
function WorkerAllocation({ allocation }: { allocation: Allocation }) {
  const { status, workerRole, startAt, endAt, asset } = allocation
  const hasShift = !!startAt && !!endAt
  const known = asset && readCachedAsset(asset.assetId)
  return (
    <IonList className="card-list assignment-card">
      {status && <AllocationStatusRow status={status.name} showLines={!!workerRole || hasShift || !!asset} />}
      {workerRole && (
        <ItemField readonly label={t('Task')} value={workerRole.name} noLine={!hasShift && !asset} />
      )}
      {hasShift && (
        <ItemField
          readonly
          label={t('Shift')}
          value={formatTimeRange(startAt, endAt)}
          iconEnd={isoDatePart(startAt) === isoDatePart(endAt) ? undefined : moon}
          noLine={!asset}
        />
      )}
      {asset && (
        <ItemSelectField
          noLine
          label={t('dailyLog.team.teamWorker.allocatedAsset')}
          onClick={() => RouteStore.push('/assets/:id', { id: asset.id })}
        >
          <IonText color="primary" className="assignment-person body-1">
            <AvatarImage src={known?.image?.url} alt="" />
            {known?.name}
          </IonText>
        </ItemSelectField>
      )}
    </IonList>
  )
}
