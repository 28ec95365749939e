import { IonList } from '@ionic/react'
import { useFormikContext } from 'formik'
import { ImageInput } from '#/components/kit/ImageInput'
import { LabelledDateField } from '#/components/kit/LabelledDateField'
import { LabelledTextField } from '#/components/kit/LabelledTextField'
import { RemovableImage } from '#/components/kit/RemovableImage'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'
import { AppStore } from '#/state/stores/AppStore'
import { docketImageUrl, type ChargeableItemFormValues } from './chargeableItemValues'

/** The photo of the docket that came with the item, and what stands on it. */
export function DocketSection({ defaultDate }: { defaultDate?: string | null }) {
  const { values, setValues } = useFormikContext<ChargeableItemFormValues>()
  const { capturedDocket } = values
  const url = docketImageUrl(capturedDocket)
  const change = (docket: Partial<ChargeableItemFormValues>) =>
    void setValues((before) => ({ ...before, ...docket }), false)

  if (!url)
    return (
      <ImageInput
        buttonText={t('UploadDocket')}
        isWebClient={AppStore.device.isWebClient}
        onChange={(image) => change({ capturedDocket: image, docketDate: defaultDate ?? null })}
      />
    )
  return (
    <>
      <SectionHeader text={t('Docket')} />
      <IonList className="card-list">
        <LabelledTextField name="docketNumber" label={t('Number')} placeholder={t('Optional')} />
        <LabelledDateField name="docketDate" label={t('Date')} placeholder={t('Optional')} />
      </IonList>
      <div className="chargeable-item-docket">
        <RemovableImage
          src={url}
          alt={capturedDocket && 'filename' in capturedDocket ? capturedDocket.filename : url}
          onDelete={() => change({ capturedDocket: null, docketDate: null, docketNumber: null })}
        />
      </div>
    </>
  )
}
