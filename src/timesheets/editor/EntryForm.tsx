import { IonButton, IonContent, IonList } from '@ionic/react'
import type { ReactNode } from 'react'
import { formatDecimalHours } from '#/util/dateFormatters'
import { hoursBetween, type PartialTimeRange } from '#/util/timeRanges'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { SheetHeader } from '#/components/kit/Sheet'
import { t } from '#/foundation/texts/translator'
import { SectionHeader } from '#/components/kit/SectionHeader'
import './EntryForm.css'

interface EntryFormProps {
  title: string
  onClose: () => void
  onApply: () => void
  canApply: boolean
  /** Already translated. */
  error?: string
  deleteText: string
  /** Only what is there already can be deleted. */
  onDelete?: () => void
  children: ReactNode
}

/** The inside of a sheet in which one entry of a timesheet is edited. */
export const EntryForm = (props: EntryFormProps) => (
  <>
    <SheetHeader
      title={props.title}
      backText={t('timesheet.cancel')}
      onBack={props.onClose}
      actions={
        <IonButton fill="solid" color="primary" disabled={!props.canApply} onClick={props.onApply}>
          {t('Apply')}
        </IonButton>
      }
    />
    <IonContent className="ion-padding">
      {props.children}
      <InlineNotice severity="alert" message={props.error} />
      {props.onDelete && (
        <IonButton fill="clear" color="danger" className="entry-delete" onClick={props.onDelete}>
          {props.deleteText}
        </IonButton>
      )}
    </IonContent>
  </>
)

export const FormSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <>
    <SectionHeader text={title} />
    <IonList className="card-list">{children}</IonList>
  </>
)

export const Duration = ({ startAt, endAt }: PartialTimeRange) =>
  startAt &&
  endAt && (
    <div className="entry-duration">
      {t('timesheet.duration', formatDecimalHours(Math.max(hoursBetween({ startAt, endAt }), 0)))}
    </div>
  )
