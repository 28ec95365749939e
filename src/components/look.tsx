import { ClassicLook } from './look/ClassicLook'
import { DateLook } from './look/DateLook'
import { DialogLook } from './look/DialogLook'
import { KitLook } from './look/KitLook'

/** The app's own library, on the developers' look page. */
export function ComponentsLook() {
  return (
    <>
      <DialogLook />
      <DateLook />
      <KitLook />
      <ClassicLook />
    </>
  )
}
