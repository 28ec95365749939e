import { IonContent, IonList } from '@ionic/react'
import { useState } from 'react'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
import { classNames } from '#/components/kit/classNames'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { Sheet, SheetHeader } from '#/components/kit/Sheet'
import { t } from '#/foundation/texts/translator'
import { defaultBreakMinutes } from '../creation/defaultTimes'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { useOpenSheet } from './openSheets'

interface BreakCardProps {
  breakMinutes: number | null
  onSelect: (minutes: number) => void
  /** The break is longer than the work. */
  invalidBreakTime?: boolean
}

const usualBreaks = [0, 15, 30, 45, 60]

/** The usual lengths, with the one that the tenant expects and the one that was taken. */
const breakChoices = (taken: number | null) =>
  [...new Set([...usualBreaks, defaultBreakMinutes(), taken ?? 0])].sort((a, b) => a - b)

/** The break by its minutes, where breaks are not entered with their times. */
export function BreakCard({ breakMinutes, onSelect, invalidBreakTime = false }: BreakCardProps) {
  const [isOpen, setOpen] = useState(false)
  useOpenSheet(isOpen)
  const close = () => setOpen(false)
  const taken = breakMinutes && Math.round(breakMinutes)
  return (
    <>
      <SectionHeader text={t('Break')} />
      <ItemSelectField
        singleItem
        className={classNames(invalidBreakTime && 'border-color-error')}
        label={t('timesheet.time')}
        value={Number.isFinite(taken) ? t('timesheet.breakTime', taken!) : null}
        placeholder={t('timesheet.addABreak')}
        onClick={() => setOpen(true)}
      />
      <InlineNotice severity="alert" message={invalidBreakTime ? t('timesheet.invalidBreak') : null} />
      <Sheet isOpen={isOpen} onClose={close}>
        <SheetHeader title={t('timesheet.addBreak')} onBack={close} />
        <IonContent>
          <IonList>
            {breakChoices(taken).map((minutes) => (
              <ChoiceItem
                key={minutes}
                isChosen={minutes === taken}
                onClick={() => {
                  onSelect(minutes)
                  close()
                }}
              >
                {t('timesheet.breakTime', minutes)}
              </ChoiceItem>
            ))}
          </IonList>
        </IonContent>
      </Sheet>
    </>
  )
}
