import { observer } from 'mobx-react-lite'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { ImageUploadInput } from '#/components/classic/inputs/ImageUploadInput'
import { TextInput } from '#/components/classic/inputs/TextInput'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { usePicturesComing, type PickedImage } from '#/state/media'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SelectedDocketRow } from '../dockets/SelectedDocketRow'
import { isStored, uploadPhoto } from './docketPhoto'
import type { FormPart } from './formProps'

interface DocketsSectionProps extends FormPart {
  /** Whose dockets can go along; without an order those of the client. */
  orderId?: EntityId
}

/** The digital docket that goes along with a timesheet, and the photo of a paper one. */
export const DocketsSection = observer(function DocketsSection({
  values,
  change,
  orderId,
  track,
}: DocketsSectionProps) {
  const { docket, photo, client } = values
  const isWaiting = usePicturesComing()
  const add = () =>
    orderId
      ? RouteStore.push('/timesheets/order/:orderId/add/docket/:search?', { orderId })
      : RouteStore.push('/timesheets/:clientId/add/docket/:search?', { clientId: client!.id })

  const take = async ({ filename: name, localUrl: url }: PickedImage) => {
    track('Upload New Captured Docket Image')
    change((now) => ({ photo: { ...now.photo, image: { name, url } } }))
    if (OfflineStore.isOffline) return
    try {
      const s3Path = await uploadPhoto({ name, url })
      change((now) =>
        now.photo.image?.url === url ? { photo: { ...now.photo, image: { name, url, s3Path } } } : {},
      )
    } catch (error) {
      console.warn('[gt]: The photo of a docket goes with its timesheet:', error)
    }
  }
  return (
    <div className="timesheet-form-section">
      {docket ? (
        <SelectedDocketRow docket={docket} onDelete={() => change({ docket: null })} />
      ) : (
        (orderId || client) && (
          <GlobalButton
            buttonText={t('timesheet.addDigitalDocket')}
            variant="ghost"
            isDisabled={isWaiting}
            onClick={add}
          />
        )
      )}
      <ImageUploadInput
        label="timesheet.capturedDocket"
        image={photo.image}
        onUpload={(image) => void take(image)}
        onClear={() => {
          track('Delete Captured Docket Image')
          change({ photo: { number: '', image: null } })
        }}
      />
      {photo.image && (
        <TextInput
          label="DocketNumber"
          value={photo.number}
          // With another number its picture is needed again.
          isReadOnly={OfflineStore.isOffline && isStored(photo)}
          onChange={(number) => change({ photo: { ...photo, number } })}
        />
      )}
    </div>
  )
})
