import { IonProgressBar } from '@ionic/react'
import { useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { percentOfBudget } from '../parts/percent'
import { PicturesSheet } from '../parts/PicturesSheet'
import { ImageSlides } from './ImageSlides'
import type { ActivityProgress, ProgressEntry } from './orderProgress'
import './ProgressEntryCard.css'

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
      {images.length > 0 && <ImageSlides images={images} onImage={setPicture} />}
      <PicturesSheet images={images} index={picture} onClose={() => setPicture(null)} />
    </div>
  )
}
