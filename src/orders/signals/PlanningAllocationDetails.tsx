/*
 * Shows one allocation of a shift with a card for each signal that has a look, or a single green
 * card when there are no signals. The page turns the route's id into a global id, loads the
 * allocation through the cache and hands it to `Judgement`. That part sorts out whether a worker,
 * an asset or both are allocated, and turns their signals into cards.
 */
import { IonItem } from '@ionic/react'
import { checkmarkCircle } from 'ionicons/icons'
import { useEffect } from 'react'
import { AvatarRowSkeleton } from '#/components/kit/AvatarRowSkeleton'
import { Page } from '#/components/kit/Page'
import { getAllocationDetails, type GetAllocationDetailsQuery } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { encodeGlobalId } from '#/util/globalId'
import { shiftAnalytics } from '../shifts/shiftAnalytics'
import { AllocationLabel } from '../staffing/AllocationAvatarItem'
import { assetResource, workerResource } from '../staffing/AllocationRow'
import { SignalCard, SignalCardSkeleton } from './SignalCard'
import { signalLook } from './signalLook'

/** Somebody or something on a shift, and what speaks for or against it. */
export function PlanningAllocationDetails({
  match,
}: RouteProps<'/myitems/orders/:id/shifts/:shiftId/allocations/:allocationId'>) {
  // The route carries the bare id, while the query wants the global one, which also names the
  // type.
  const id = encodeGlobalId('PlanningAllocation', match.params.allocationId)!
  const { data, loading, refetch } = useCachedQuery(getAllocationDetails, { id })
  // The empty list ties this to the opening of the screen, so new data or a refresh doesn't track
  // it again.
  useEffect(() => shiftAnalytics.allocationOpened(), [])
  const allocation = data?.planningAllocation?.allocation
  return (
    <Page
      title={t('allocationDetails.title')}
      onRefresh={refetch}
      loading={
        loading &&
        !allocation && (
          <>
            <AvatarRowSkeleton width="60%" />
            <SignalCardSkeleton />
          </>
        )
      }
      missing={!allocation && t('shiftDetails.allocations.error')}
    >
      {allocation && <Judgement allocation={allocation} />}
    </Page>
  )
}

/**
 * The query may give null at both levels. The page renders `Judgement` only once there is an
 * allocation, so its type leaves null out.
 */
type Judged = NonNullable<NonNullable<GetAllocationDetailsQuery['planningAllocation']>['allocation']>

function Judgement({ allocation }: { allocation: Judged }) {
  // The allocation is a union whose members don't all have both fields, hence the `in` checks. The
  // outer object carries the signals, the inner one the person or machine itself, which may be
  // absent.
  const judgedWorker = 'worker' in allocation ? allocation.worker : null
  const judgedAsset = 'asset' in allocation ? allocation.asset : null
  const worker = judgedWorker?.worker ? workerResource(judgedWorker.worker) : undefined
  const asset = judgedAsset?.asset ? assetResource(judgedAsset.asset) : undefined
  // An operator allocation can bring signals from two sides, so each look is told whether it is
  // about the worker or the asset. For other allocations null is passed, as there is only one
  // side.
  const isOperator = allocation.__typename === 'PlanningOperatorAllocation'
  // Asset signals of other types become null rather than being dropped. They draw no card, but
  // still count in `looks.length`, so the green card appears only when there are no signals at
  // all.
  const looks = [
    ...(judgedWorker?.signals ?? []).map((signal) => signalLook(signal, isOperator ? 'worker' : null)),
    // Of an asset only this is asked.
    ...(judgedAsset?.signals ?? []).map((signal) =>
      signal.__typename === 'OverlappingAllocationSignal'
        ? signalLook(signal, isOperator ? 'asset' : null)
        : null,
    ),
  ]
  // With both present, the worker's name goes before the asset's. If the name is missing or empty,
  // the message falls back to the general word for a worker or an asset.
  const name = (worker ?? asset)?.name
  return (
    <>
      <IonItem lines="none" className="judged-allocation">
        <AllocationLabel worker={worker} asset={asset} />
      </IonItem>
      {looks.map((look, place) => look && <SignalCard key={place} {...look} />)}
      {looks.length === 0 && (
        <SignalCard
          icon={checkmarkCircle}
          color="success"
          title={t('signals.none.message', name || t(judgedWorker ? 'worker' : 'asset'))}
        />
      )}
    </>
  )
}
