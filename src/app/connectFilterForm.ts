import { provideFilterForm } from '#/components/classic/filterForm'
import { onceLoaded } from '#/components/onceLoaded'

/** The lists' filters are a small form of the forms engine, whose code comes when one is opened. */
export const connectFilterForm = (): void =>
  provideFilterForm(onceLoaded(async () => (await import('#/forms-engine/FilterForm')).FilterForm))
