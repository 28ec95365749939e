/*
 * Shows the workers and assets of one shift, found by the id in the route through `useCachedTeam`.
 * Each worker row leads to that worker within the same shift, and each asset row to the page of an
 * asset. The names and pictures of assets come from the asset cache, because the team itself is
 * only used for their ids.
 */
import { IonItem, IonLabel, IonList } from '@ionic/react'
import type { ReactNode } from 'react'
import { AvatarImage } from '#/components/kit/AvatarImage'
import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import { Page } from '#/components/kit/Page'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { readCachedAsset } from '../asset/readCachedAsset'
import { useCachedTeam } from './useCachedTeam'

/** With whom and with what a shift is worked. */
export function Team({ match }: RouteProps<'/allocations-two/:id/team'>) {
  const { id } = match.params
  const team = useCachedTeam(id)
  // `flatMap` drops the entries without a worker, as an empty array adds nothing: of A, null, B
  // only A and B remain. The place of the last row is therefore counted on the filtered list.
  const workers = team?.workers?.flatMap(({ worker }) => worker ?? []) ?? []
  const assets = team?.assets ?? []
  return (
    <Page title={t('Team')} className="ion-padding">
      <IonList className="card-list">
        {workers.map(({ id: workerId, fullName, avatarUrl }, place) => (
          <Row
            key={workerId}
            avatar={<InitialsAvatar src={avatarUrl} alt={fullName ?? ''} />}
            name={fullName}
            isLast={place === workers.length - 1}
            onClick={() => RouteStore.push('/allocations-two/:id/team/workers/:workerId', { id, workerId })}
          />
        ))}
      </IonList>
      {assets.length > 0 && (
        <>
          <SectionHeader text={t('TeamAssets')} />
          <IonList className="card-list">
            {assets.map((asset, place) => {
              // An asset that isn't in the cache still gets a row, named by its number, such as
              // the word for asset followed by '#42'.
              const known = readCachedAsset(asset.assetId)
              return (
                <Row
                  key={asset.id}
                  avatar={<AvatarImage src={known?.image?.url} alt="" />}
                  name={known?.name ?? `${t('Asset')} #${asset.assetId}`}
                  isLast={place === assets.length - 1}
                  onClick={() => RouteStore.push('/assets/:id', { id: asset.id })}
                />
              )
            })}
          </IonList>
        </>
      )}
    </Page>
  )
}

interface RowProps {
  avatar: ReactNode
  name: string | null | undefined
  isLast: boolean
  onClick: () => void
}

/**
 * Shared by both lists. The last row has no line, so none runs along the lower edge of the card.
 */
const Row = ({ avatar, name, isLast, onClick }: RowProps) => (
  <IonItem button detail className="card-list-item" lines={isLast ? 'none' : 'inset'} onClick={onClick}>
    <div slot="start">{avatar}</div>
    <IonLabel>{name}</IonLabel>
  </IonItem>
)
