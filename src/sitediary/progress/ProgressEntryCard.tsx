import { IonProgressBar } from '@ionic/react'
import { useState } from 'react'
import { Slides } from '#/components/Slides'
import { t } from '#/foundation/texts/translator'
import { percentOfBudget } from '../parts/percent'
import { PicturesSheet } from '../parts/PicturesSheet'
import type { ActivityProgress, ProgressEntry } from './orderProgress'
import './ProgressEntryCard.css'

/** Each answer of the server signs the address of a picture anew. */
const fileOf = (url: string) => url.split('?')[0]!

/** A picture that is there is not loaded again, unless its address has run out before it came. */
function SignedPicture({ url }: { url: string }) {
  const [src, setSrc] = useState(url)
  return <img src={src} alt="" loading="lazy" onError={() => setSrc(url)} />
}

interface ProgressEntryCardProps {
  entry: ProgressEntry
  progress: ActivityProgress
  onEdit: () => void
}

export function ProgressEntryCard({ entry, progress: { done, budget }, onEdit }: ProgressEntryCardProps) {
  const { activity, amount, comment } = entry
  const unit = activity?.unitOfMeasureLabel ?? ''
  const percent = percentOfBudget(done, budget)
  const images = (entry.images ?? []).flatMap(({ url }) => (url ? { url } : []))
  const [picture, setPicture] = useState<number | null>(null)
  return (
    <div className="progress-entry">
      <button type="button" className="progress-entry-texts" onClick={onEdit}>
        <span className="body-1">{activity?.name}</span>
        <span className="progress-entry-row">
          <span>{t('Today')}</span>
          <span>{`${amount ?? 0} ${unit}`}</span>
        </span>
        <span className="progress-entry-row">
          <span>{t('Total')}</span>
          <span>
            {budget ? `${done} / ${budget} ${unit} ` : `${done} ${unit}`}
            {budget > 0 && (
              <span className={percent > 100 ? 'progress-entry-over' : undefined}>{`(${percent}%)`}</span>
            )}
          </span>
        </span>
        {budget > 0 && <IonProgressBar value={done / budget} aria-label={t('siteDiary.progress')} />}
        {comment && <span className="progress-entry-comment body-3">{comment}</span>}
      </button>
      {images.length > 0 && (
        <Slides
          key={images.length}
          hasPager={images.length > 1}
          spaceBetween={50}
          className="progress-entry-images"
        >
          {images.map(({ url }, index) => (
            <button type="button" key={fileOf(url)} aria-label={t('Image')} onClick={() => setPicture(index)}>
              <SignedPicture url={url} />
            </button>
          ))}
        </Slides>
      )}
      <PicturesSheet images={images} index={picture} onClose={() => setPicture(null)} />
    </div>
  )
}
