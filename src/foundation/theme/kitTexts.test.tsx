import {
  IonBadge,
  IonButton,
  IonCardSubtitle,
  IonCardTitle,
  IonCheckbox,
  IonChip,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonListHeader,
  IonNote,
  IonSegmentButton,
  IonSelectOption,
  IonText,
  IonTitle,
  IonToggle,
} from '@ionic/react'
import { render } from '@testing-library/react'
import type { ComponentType, PropsWithChildren } from 'react'
import { expect, test } from 'vitest'

const elements: Record<string, ComponentType<PropsWithChildren>> = {
  IonBadge,
  IonButton,
  IonCardSubtitle,
  IonCardTitle,
  IonCheckbox,
  IonChip,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonListHeader,
  IonNote,
  IonSegmentButton,
  IonSelectOption,
  IonText,
  IonTitle,
  IonToggle,
}

test.each(Object.entries(elements))('%s shows a text as it stands, also one like markup', (_, Element) => {
  const text = 'Torres<meta name="a"><form><input></form> & <b>Sons</b>'
  const { container, rerender } = render(<Element>{text}</Element>)
  expect(container.textContent).toBe(text)
  // A text that comes later takes another way.
  rerender(<Element />)
  rerender(<Element>{text}</Element>)
  expect(container.querySelector('meta, form, b')).toBeNull()
})
