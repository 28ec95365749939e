import { ClassicLook } from './look/ClassicLook'
import { DateLook } from './look/DateLook'
import { DialogLook } from './look/DialogLook'
import { KitLook } from './look/KitLook'
import { PickerLook } from './look/PickerLook'

/** The app's own library, on the developers' look page. */
export function ComponentsLook() {
  return (
    <>
      <DialogLook />
      <DateLook />
      <PickerLook />
      <KitLook />
      <ClassicLook />
    </>
  )
}
