import { IonActionSheet } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import type { TextColor } from '#/foundation/theme'
import { useHasOpened } from '../kit/useHasOpened'
import { iconPictures, type IconName } from './iconPictures'
import './OptionsSheet.css'

export interface SheetOption {
  /** Already translated. */
  text: string
  /** The icon's name. */
  name?: IconName
  color?: TextColor
  onClick: () => void
}

export interface OptionsSheetProps {
  isOpen: boolean
  onClose: () => void
  options: readonly SheetOption[]
  /** The page stays as bright as it is. */
  hideOverlay?: boolean
}

/** Options that rise from the bottom. */
export function OptionsSheet({ isOpen, onClose, options, hideOverlay = false }: OptionsSheetProps) {
  const hasOpened = useHasOpened(isOpen)
  if (!hasOpened) return null
  return (
    <IonActionSheet
      isOpen={isOpen}
      cssClass={hideOverlay ? 'options-sheet-bright' : ''}
      onDidDismiss={onClose}
      buttons={[
        ...options.map(({ text, name, color, onClick }) => ({
          text,
          icon: name && iconPictures[name],
          role: color === 'error' ? ('destructive' as const) : undefined,
          handler: onClick,
        })),
        { text: t('Cancel'), role: 'cancel' },
      ]}
    />
  )
}
