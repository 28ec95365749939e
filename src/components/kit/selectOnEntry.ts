import type { IonInputCustomEvent } from '@ionic/core'

/**
 * For number fields: what is typed first replaces the number that was there. The tap that enters the field sets the cursor
 * right after this event.
 */
export async function selectOnEntry({ target }: IonInputCustomEvent<FocusEvent>): Promise<void> {
  const input = await target.getInputElement()
  requestAnimationFrame(() => document.activeElement === input && input.select())
}
