import { IonModal } from '@ionic/react'
import type { ComponentProps } from 'react'
import './Dialog.css'

export type DialogProps = ComponentProps<typeof IonModal>

/** The kit's modal as a box in the middle of the screen, as high as its content. */
export function Dialog({ className, ...props }: DialogProps) {
  return <IonModal {...props} className={['dialog', className].filter(Boolean).join(' ')} />
}
