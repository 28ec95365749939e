import { useFormikContext } from 'formik'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { layOverNewest } from '#/data/writing/overNewest'
import { beginAnew, changesIn, type Describe, type Edit } from '#/state/edits'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

/** What stands in a form, and what it began with: nothing where that is new. */
type Typed<Values> = Partial<Pick<Edit<Values>, 'before'>> & Pick<Edit<Values>, 'own'>

interface RecordOfForm<Values> extends Pick<Edit<Values>, 'isSame'> {
  /** As it is now; nothing of what is new, or gone. */
  find(): Values | undefined
  describe: Describe<Values>
}

/**
 * What stands in a form of the open diary outlasts a reload, until the form is closed. Only what its user has changed counts:
 * the rest is as others have made it meanwhile. `initial` is what the form begins with, `save` writes it and closes the page.
 */
export function useTyped<Values extends object>(name: string, record?: RecordOfForm<Values>) {
  const isSame = record?.isSame
  const find = () => record?.find()
  const [open] = useState(() => SiteDiaryStore.open)
  const kept = () => open?.diary.typed?.[name] as Typed<Values> | undefined
  const [{ before, own: initial }] = useState((): Partial<Typed<Values>> => {
    const newest = find()
    const typed = kept()
    if (!typed?.own) return { before: newest, own: newest }
    return typed.before && newest ? beginAnew({ ...(typed as Edit<Values>), newest, isSame }) : typed
  })
  const setTyped = (typed?: Typed<Values>) => {
    if (typed || kept())
      open?.change(({ typed: { [name]: _last, ...others } = {} }) => ({
        typed: typed ? { ...others, [name]: typed } : others,
      }))
  }
  const keep = (own: Values) => {
    const isChanged = !before || Object.keys(changesIn(own, before, isSame)).length > 0
    setTyped(isChanged ? { before, own } : undefined)
  }
  // The same form in another one's place, which takes along what it has kept, goes on with it.
  const goOn = useEffectEvent(() => initial && keep(initial))
  const close = useEffectEvent(() => setTyped())
  useEffect(() => {
    goOn()
    return close
  }, [])

  const save = (own: Values, write: (values: Values) => void) =>
    whileSessionLasts(async (here) => {
      const laid =
        record &&
        before &&
        (await here(
          layOverNewest({
            before,
            own,
            isSame,
            read: async () => ({ success: true, data: find() }),
            toFields: (newest) => newest,
            describe: () => record.describe,
          }),
        ))
      write(laid?.success ? laid.data.fields : own)
      RouteStore.popModal()
    })
  return { initial, keep, save }
}

/** Stands in the form. */
export function OnTyped<Values extends object>({ onChange }: { onChange: (values: Values) => void }) {
  const { values } = useFormikContext<Values>()
  const last = useRef(values)
  const tell = useEffectEvent(onChange)
  useEffect(() => {
    if (values !== last.current) tell(values)
    last.current = values
  }, [values])
  return null
}
