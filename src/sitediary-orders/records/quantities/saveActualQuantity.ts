import { SiteDiaryActualQuantities } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import { uploadWithSignedUrl } from '#/data/pictureUploads'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import type { ActualQuantityValues } from './ActualQuantityForm'

async function send(values: ActualQuantityValues, commentBefore: string): Promise<number> {
  const here = inThisSession()
  const { amount, comment, addImages, removeImages } = values
  const { siteDiarySummary, dateText: date } = SiteDiaryStore
  const paths = await here(
    Promise.all(addImages.map((image) => uploadWithSignedUrl(image, 'siteDiaryQuantity'))),
  )
  const { success, data, error } = await here(
    runMutation(SiteDiaryActualQuantities, {
      variables: {
        input: {
          amount,
          comment: comment === commentBefore ? undefined : comment,
          addImages: paths,
          removeImages: removeImages.map(({ id }) => id),
        },
        siteDiaryIdentifier: { orderDbId: siteDiarySummary.order!.id, date },
      },
    }),
  )
  const id = data?.saveSiteDiaryActualQuantities?.siteDiary?.siteDiaryDbId
  if (!success || !id) throw new Error(error ?? t('Error'))
  return id
}

/** Goes to the server at once; the page closes when it is there. Nothing is sent without its pictures. */
export async function saveActualQuantity(values: ActualQuantityValues, commentBefore: string): Promise<void> {
  const { actionId } = RouteStore
  const { id: openDiary } = SiteDiaryStore.siteDiarySummary
  try {
    await whileSessionLasts(async (here) => {
      const id = await here(send(values, commentBefore))
      if (SiteDiaryStore.siteDiarySummary.id === openDiary) SiteDiaryStore.updateSiteDiaryDBId(id)
      // The supervisor may have left it meanwhile.
      if (RouteStore.actionId === actionId) RouteStore.popModal()
    })
  } catch (error) {
    MessageService.addMessage({ text: t('quantity.fail', errorText(error)), variant: 'error' })
  }
}
