import { IonContent, IonItem, IonLabel, IonList } from '@ionic/react'
import { ListHeader } from '#/components/kit/SectionHeader'
import { useState } from 'react'
import { AvatarRowSkeleton } from '#/components/kit/AvatarRowSkeleton'
import { PagedRows } from '#/components/kit/PagedRows'
import { Sheet, SheetHeader } from '#/components/kit/Sheet'
import { ShowOthersRow } from '#/components/kit/ShowOthersRow'
import { t } from '#/foundation/texts/translator'
import type { PagedList } from '#/util/listPaging'
import type { Resource } from './AllocationRow'
import { ResourceAvatar } from './ResourceAvatar'
import type { ResourceKind } from './resourceLists'
import type { ShiftToStaff } from './useShift'
import './ResourceSheet.css'

/** Where in the sheet a resource was found. */
export interface Place {
  index: number
  recommended: boolean
}

interface ResourceSheetProps {
  isOpen: boolean
  kind: ResourceKind
  shift: ShiftToStaff
  /** Not offered: their database ids. */
  excludedIds: readonly number[]
  onPicked: (resource: Resource, place: Place) => void
  onCancel: () => void
}

/** Offers whom the server recommends for the shift, and all the others behind a tap. */
export function ResourceSheet({ isOpen, onCancel, ...props }: ResourceSheetProps) {
  const [showsOthers, setShowsOthers] = useState(false)
  const text = (name: string) => t(`shiftDetails.allocations.add${props.kind.name}.${name}`)
  return (
    <Sheet isOpen={isOpen} onClose={onCancel}>
      <SheetHeader title={text('title')} backText={text('cancel')} onBack={onCancel} />
      <IonContent className="resource-sheet">
        <Choices {...props} showsOthers={showsOthers} onShowOthers={() => setShowsOthers(true)} />
      </IonContent>
    </Sheet>
  )
}

interface ChoicesProps extends Omit<ResourceSheetProps, 'isOpen' | 'onCancel'> {
  showsOthers: boolean
  onShowOthers: () => void
}

function Choices({ kind, shift, excludedIds, onPicked, showsOthers, onShowOthers }: ChoicesProps) {
  const { name } = kind
  const list = kind.useRecommended(shift)
  const isWhole = !list.isLoading && !list.hasMore
  const recommendedIds = list.nodes.map(({ id }) => id)
  return (
    <>
      <ResourceList
        name={name}
        section={`recommended${name}s`}
        list={{ ...list, nodes: list.nodes.filter(({ id }) => !excludedIds.includes(id)) }}
        onPicked={(resource, index) => onPicked(resource, { index, recommended: true })}
      />
      {isWhole && !showsOthers && (
        <ShowOthersRow
          text={t(`shiftDetails.allocations.add${name}.other${name}s.button`)}
          onClick={onShowOthers}
        />
      )}
      {isWhole && showsOthers && (
        <OtherResources
          kind={kind}
          excludedIds={[...recommendedIds, ...excludedIds]}
          onPicked={(resource, index) =>
            onPicked(resource, { index: index + recommendedIds.length, recommended: false })
          }
        />
      )}
    </>
  )
}

type OnPicked = (resource: Resource, index: number) => void

const OtherResources = ({
  kind: { name, useOthers },
  excludedIds,
  onPicked,
}: {
  kind: ResourceKind
  excludedIds: number[]
  onPicked: OnPicked
}) => <ResourceList name={name} section={`other${name}s`} list={useOthers(excludedIds)} onPicked={onPicked} />

interface ResourceListProps {
  name: ResourceKind['name']
  section: string
  list: PagedList<Resource>
  onPicked: OnPicked
}

function ResourceList({ name, section, list, onPicked }: ResourceListProps) {
  const text = (part: string) => t(`shiftDetails.allocations.add${name}.${section}.${part}`)
  return (
    <>
      <ListHeader text={text('title')} />
      <PagedRows
        list={list}
        errorMessage={text('error')}
        emptyMessage={text(`no${name}s`)}
        placeholder={['30%', '60%', '45%', '50%'].map((width) => (
          <AvatarRowSkeleton key={width} width={width} />
        ))}
      >
        <IonList>
          {list.nodes.map((resource, index) => (
            <IonItem key={resource.id} button detail={false} onClick={() => onPicked(resource, index)}>
              <ResourceAvatar worker={resource} />
              <IonLabel>{resource.name}</IonLabel>
            </IonItem>
          ))}
        </IonList>
      </PagedRows>
    </>
  )
}
