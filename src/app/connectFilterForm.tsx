import { useEffect, useState, type ComponentType } from 'react'
import { provideFilterForm, type FilterFormProps } from '#/components/classic/filterForm'
import { loadWhenIdle } from '#/util/loadWhenIdle'

const load = () => import('#/forms-engine/FilterForm')

/** The lists' filters are a small form of the forms engine, whose code comes when one is opened. */
export function connectFilterForm(): void {
  loadWhenIdle(load)
  provideFilterForm(FilterFormOnceLoaded)
}

function FilterFormOnceLoaded(props: FilterFormProps) {
  const [Form, setForm] = useState<ComponentType<FilterFormProps>>()
  useEffect(() => {
    load().then(
      ({ FilterForm }) => setForm(() => FilterForm),
      // Opening the panel again is another try.
      (error: unknown) => console.warn('[gt]: The filters can’t be had without a connection yet:', error),
    )
  }, [])
  return Form && <Form {...props} />
}
