/*
 * Joins the component sections into one fragment, whose order is their order on the page. It
 * passes no props, so a section has to bring its own sample data, and a new one appears only once
 * it is added here.
 */
import { ClassicLook } from './ClassicLook'
import { DateLook } from './DateLook'
import { DialogLook } from './DialogLook'
import { InputLook } from './InputLook'
import { KitLook } from './KitLook'
import { ListLook } from './ListLook'
import { PageLook } from './PageLook'
import { PickerLook } from './PickerLook'
import { SearchLook } from './SearchLook'
import { SwipeLook } from './SwipeLook'

/** The app's own library, on the developers' look page. */
export function ComponentsLook() {
  return (
    <>
      <PageLook />
      <DialogLook />
      <DateLook />
      <PickerLook />
      <KitLook />
      <InputLook />
      <ListLook />
      <SearchLook />
      <SwipeLook />
      <ClassicLook />
    </>
  )
}
