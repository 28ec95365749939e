import { IonModal } from '@ionic/react'
import type { ComponentProps } from 'react'
import { classNames } from './classNames'
import { useHasOpened } from './useHasOpened'
import './Dialog.css'

export type DialogProps = ComponentProps<typeof IonModal>

/** The kit's modal as a box in the middle of the screen, as high as its content. */
export function Dialog({ className, ...props }: DialogProps) {
  const hasOpened = useHasOpened(props.isOpen)
  return hasOpened && <IonModal {...props} className={classNames('dialog', className)} />
}
