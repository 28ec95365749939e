import { lazy, Suspense } from 'react'
import { provideFilterForm } from '#/components/classic/filterForm'
import { loadWhenIdle } from '#/util/loadWhenIdle'

const load = async () => ({ default: (await import('#/forms-engine/FilterForm')).FilterForm })
const FilterForm = lazy(load)

/** The lists' filters are a small form of the forms engine, which comes when one is opened. */
export function connectFilterForm(): void {
  loadWhenIdle(load)
  provideFilterForm((props) => (
    <Suspense>
      <FilterForm {...props} />
    </Suspense>
  ))
}
