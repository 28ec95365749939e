import { useFormikContext } from 'formik'
import { useEffect, useState } from 'react'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

/**
 * What stands in a form of the open diary outlasts a reload, until the form is closed. Gives what was typed before, and takes
 * each change.
 */
export function useTyped<Values extends object>(name: string) {
  const [open] = useState(() => SiteDiaryStore.open)
  const [typed] = useState(() => open?.diary.typed?.[name] as Values | undefined)
  const [keep] = useState(
    () => (values: Values) => open?.change((diary) => ({ typed: { ...diary.typed, [name]: values } })),
  )
  useEffect(
    () => () => {
      const { [name]: mine, ...others } = open?.diary.typed ?? {}
      if (mine) open?.change(() => ({ typed: others }))
    },
    [open, name],
  )
  return [typed, keep] as const
}

/** Stands in the form. */
export function OnTyped<Values extends object>({ onChange }: { onChange: (values: Values) => void }) {
  const { values, dirty } = useFormikContext<Values>()
  useEffect(() => {
    if (dirty) onChange(values)
  }, [values, dirty, onChange])
  return null
}
