import { IonItem, IonText, IonTextarea } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import { useBoundField } from './useBoundField'
import './CountedTextArea.css'

export interface CountedTextAreaProps {
  name: string
  label: string
  maxlength?: number
}

export function CountedTextArea({ name, label, maxlength = 1000 }: CountedTextAreaProps) {
  const [value, change] = useBoundField<string>(name)
  return (
    <div className="counted-text-area">
      <IonText color="secondary" className="subtitle-2">
        {label}
      </IonText>
      <IonItem lines="none">
        <IonTextarea
          aria-label={label}
          name={name}
          autoGrow
          maxlength={maxlength}
          value={value}
          onIonInput={(event) => change(event.detail.value ?? '')}
        />
      </IonItem>
      <div className="caption list-caption">{`${t('Characters')} ${value?.length ?? 0} / ${maxlength}`}</div>
    </div>
  )
}
