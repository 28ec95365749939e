import { IonTextarea } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import { usePendingText } from './pendingTexts'
import { SectionHeader } from '#/components/kit/SectionHeader'
import './TimesheetComments.css'

interface TimesheetCommentsProps {
  value: string | null
  /** Without it they can only be read. */
  onChange?: (text: string) => void
}

export const TimesheetComments = ({ value, onChange }: TimesheetCommentsProps) => (
  <>
    <SectionHeader text={t('timesheet.comments')} />
    {onChange ? (
      <TimesheetCommentsInput value={value} onChange={onChange} />
    ) : (
      <div className="card-list timesheet-comments">{value}</div>
    )}
  </>
)

const LONGEST = 1000

function TimesheetCommentsInput({ value, onChange }: Required<TimesheetCommentsProps>) {
  const { text, onInput, onBlur } = usePendingText(value, onChange)
  return (
    <>
      <IonTextarea
        aria-label={t('timesheet.comments')}
        className="textarea timesheet-comments-input"
        autoGrow
        rows={1}
        autocapitalize="sentences"
        maxlength={LONGEST}
        value={text}
        onIonInput={({ detail }) => onInput(detail.value ?? '')}
        onIonBlur={onBlur}
      />
      <div className="caption list-caption">{`${t('Characters')} ${text.length} / ${LONGEST}`}</div>
    </>
  )
}
