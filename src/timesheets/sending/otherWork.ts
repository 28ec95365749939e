import { tellOtherWork } from '#/data/queryapi/otherWork'
import { inThisSession } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'

/** Whether hours that somebody writes for others shall stand beside what tells of them already: `told`, in words. */
export const isMeantBesideOthers = (told: string): Promise<boolean> =>
  DialogStore.open({
    title: 'siteDiary.writtenTwice.header',
    rawBody: told,
    OKButton: 'siteDiary.save',
    hasCancel: true,
    keepOpen: true,
  })

export async function mayStandBesideOthers(...asked: Parameters<typeof tellOtherWork>): Promise<boolean> {
  const here = inThisSession()
  const told = await here(tellOtherWork(...asked))
  return !told || here(isMeantBesideOthers(told))
}
