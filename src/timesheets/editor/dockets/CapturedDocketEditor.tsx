/*
 * Draws the form in the docket sheet, a number and one picture, and keeps only what was changed in
 * it. Nothing reaches the timesheet while the worker types or picks: Apply hands the changes to
 * the parent, which uploads and stores them. The picture on show is worked out at each render from
 * the address in the props and those changes, so taking it away here only hides it until Apply.
 * With readonly the same content appears without the buttons to apply, pick or delete.
 */
import { IonButton, IonContent, IonSpinner } from '@ionic/react'
import { useState } from 'react'
import { ImageInput } from '#/components/kit/ImageInput'
import { ItemField } from '#/components/kit/ItemField'
import { RemovableImage } from '#/components/kit/RemovableImage'
import { SheetHeader } from '#/components/kit/Sheet'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import type { DocketForm } from './useCapturedDocketUpload'
import { SectionHeader } from '#/components/kit/SectionHeader'

interface CapturedDocketEditorProps {
  number: string
  /** The picture of a docket that is there already. */
  url: string | null
  readonly: boolean
  submitting: boolean
  onSubmit: (form: DocketForm) => void
  onCancel: () => void
  onDelete: () => void
}

export function CapturedDocketEditor(props: CapturedDocketEditorProps) {
  const { number, url, readonly, submitting, onSubmit, onCancel, onDelete } = props
  const { offline } = useOffline()
  // Starts empty rather than with the props, because an absent field tells the upload to keep what
  // the docket has.
  const [form, setForm] = useState<DocketForm>({})
  // Merges into the newest state, so a number that was typed stays when a picture is picked after
  // it.
  const change = (changes: DocketForm) => setForm((before) => ({ ...before, ...changes }))
  const { image } = form
  // The image has three states: undefined is untouched and lets the stored picture show, null is
  // removed and hides it, and an object is a new pick. A plain check for truth would mix up the
  // first two.
  const stored = url && image !== null ? { localUrl: url, filename: number } : null
  // A removed image also falls through to the stored one, which is null by then, so the input for
  // a new picture appears.
  const shown = image ?? stored
  // A new picture is enough by itself; a stored one needs a typed number beside it. With an
  // address in the props, { number: '12' } can be applied and {} can't, nor can { number: '12',
  // image: null }, since no picture is left then.
  const canApply = !!image || (!!stored && !!form.number)
  const title = !url ? t('docket.add') : readonly ? t('docket.view') : t('docket.edit')
  return (
    <>
      <SheetHeader
        title={title}
        backText={readonly ? t('Close') : t('Cancel')}
        onBack={onCancel}
        actions={
          !readonly && (
            <IonButton
              fill="solid"
              color="primary"
              disabled={!canApply || submitting || offline}
              onClick={() => onSubmit(form)}
            >
              {submitting ? <IonSpinner name="lines-small" /> : t('Apply')}
            </IonButton>
          )
        }
      />
      <IonContent className="ion-padding">
        <SectionHeader text={t('Docket')} />
        <ItemField
          singleItem
          type="text"
          readonly={readonly}
          label={t('Number')}
          placeholder={t('Optional')}
          value={form.number ?? number}
          onChange={({ detail }) => change({ number: detail.value ?? '' })}
        />
        {shown ? (
          <>
            <SectionHeader text={t('Image')} />
            {readonly ? (
              <img src={shown.localUrl} alt={shown.filename} />
            ) : (
              <RemovableImage
                src={shown.localUrl}
                alt={shown.filename}
                onDelete={() => change({ image: null })}
              />
            )}
          </>
        ) : (
          !readonly && (
            <ImageInput buttonText={t('docket.upload')} onChange={(picked) => change({ image: picked })} />
          )
        )}
        {url && !readonly && (
          <IonButton
            fill="clear"
            color="danger"
            className="entry-delete"
            disabled={submitting}
            onClick={onDelete}
          >
            {t('siteDiary.materialTransactions.delete')}
          </IonButton>
        )}
      </IonContent>
    </>
  )
}
