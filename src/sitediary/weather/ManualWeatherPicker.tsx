import { IonContent, IonIcon, IonItem, IonLabel, IonList } from '@ionic/react'
import { useState } from 'react'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { Sheet, SheetHeader } from '#/components/kit/Sheet'
import type { ManualWeather } from '#/data/dashboard/documents'
import { checkmarkIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { findChoice, manualWeatherChoices } from './manualWeatherChoices'

interface ManualWeatherPickerProps {
  selectedWeather?: ManualWeather | null
  /** The last choice is still being saved. */
  isSaving?: boolean
  onWeatherSelect: (weather: ManualWeather) => void
}

export function ManualWeatherPicker({
  selectedWeather,
  isSaving,
  onWeatherSelect,
}: ManualWeatherPickerProps) {
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  const selected = findChoice(selectedWeather)
  return (
    <>
      <ItemSelectField
        singleItem
        value={selected?.label}
        icon={selected?.icon}
        placeholder={t('siteDiary.selectWeather')}
        onClick={isSaving ? undefined : () => setOpen(true)}
      />
      <Sheet isOpen={isOpen} onClose={close}>
        <SheetHeader title={t('siteDiary.selectWeather')} onBack={close} />
        <IonContent>
          <IonList>
            {manualWeatherChoices.map(({ value, label, icon }) => (
              <IonItem
                key={value}
                button
                detail={false}
                onClick={() => {
                  onWeatherSelect(value)
                  close()
                }}
              >
                <IonIcon slot="start" size="small" color="dark" icon={icon} aria-hidden="true" />
                <IonLabel>{label}</IonLabel>
                {value === selectedWeather && (
                  <IonIcon slot="end" icon={checkmarkIcon} aria-label={t('Selected')} />
                )}
              </IonItem>
            ))}
          </IonList>
        </IonContent>
      </Sheet>
    </>
  )
}
