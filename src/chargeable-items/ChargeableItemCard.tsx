import { IonItem, IonLabel } from '@ionic/react'
import { classNames } from '#/components/kit/classNames'
import { t } from '#/foundation/texts/translator'
import { currencySign } from './chargeableItemValues'
import './ChargeableItemCard.css'

export interface ChargeableItemCardProps {
  name: string | null
  quantity: number
  rate: number | null
  /** Names, like the next three. */
  activity?: string | null
  asset?: string | null
  supplier?: string | null
  createdBy?: string | null
  disabled?: boolean
  onClick?: () => void
}

export function ChargeableItemCard(props: ChargeableItemCardProps) {
  const { name, quantity, rate, activity, asset, supplier, createdBy, disabled = false, onClick } = props
  const linked = [activity, asset, supplier].filter(Boolean).join(', ')
  return (
    <IonItem
      className={classNames('card-list-item-border chargeable-item-card', !disabled && 'tappable')}
      lines="none"
      button={!disabled}
      detail={!disabled}
      onClick={disabled ? undefined : onClick}
    >
      <IonLabel className="ion-text-wrap">
        <div className="chargeable-item-card-name">{name}</div>
        <div className="chargeable-item-card-name">
          {rate === null
            ? String(quantity)
            : t('materialTransaction.quantityRate', quantity, currencySign(), rate)}
        </div>
        {linked && <div className="caption">{t('materialTransaction.linkedTo', linked)}</div>}
        {createdBy && <div className="caption">{`${t('CreatedBy')}: ${createdBy}`}</div>}
      </IonLabel>
    </IonItem>
  )
}
