import { connectFormResultMirror } from '#/data/formResultMirror'
import { loadWhenIdle } from '#/util/loadWhenIdle'

const load = () => import('#/forms/mirror/cachedFormResults')

/** Keeps the forms on the cards of the day in step with what is written to the older APIs; once, before the app starts. */
export function connectFormCards(): void {
  connectFormResultMirror({
    updateCachedFormResult: async (...given) => (await load()).updateCachedFormResult(...given),
    setCachedFormResultDbId: async (...given) => (await load()).setCachedFormResultDbId(...given),
  })
  loadWhenIdle(load)
}
