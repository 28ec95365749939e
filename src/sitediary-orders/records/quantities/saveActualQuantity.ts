import type { Once } from '#/data/clients/ApiClient'
import { withSecondTry } from '#/data/clients/patience'
import {
  SiteDiaryActualQuantities,
  type SaveSiteDiaryActualQuantitiesInput,
} from '#/data/dashboard/documents'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { uploadWithSignedUrl } from '#/data/files/pictureUploads'
import { saveEdit } from '#/data/writing/saveEdit'
import { isOpen, sendOnce, type Write } from '#/data/writing/sendOnce'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { changesIn } from '#/state/edits'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { readSiteDiary } from '#/sitediary/readSiteDiary'
import { findArrived, idsBefore, inPlaceOf } from '#/sitediary/sections'
import { errorText } from '#/util/errorText'
import { decodeGlobalId, encodeGlobalId } from '#/util/globalId'
import { MessageService } from '#/util/MessageService'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import type { ActualQuantityFormValues, SavedQuantity } from './ActualQuantityForm'

interface DayQuantity {
  orderDbId: number
  date: string
  quantity: SaveSiteDiaryActualQuantitiesInput
  /** What it was: a colleague’s is changed anew, though that says the same as before. */
  over?: object
}
interface Saved extends SaveResult {
  /** Of the diary, which may have begun with it. */
  id?: number | null
  arrived?: Awaited<ReturnType<typeof findArrived>>
}

const readDay = ({ orderDbId, date }: Pick<DayQuantity, 'orderDbId' | 'date'>) =>
  readSiteDiary({ orderId: encodeGlobalId('Order', orderDbId)!, date })

async function save({ quantity: input, orderDbId, date }: DayQuantity, sending: Once): Promise<Saved> {
  const variables = { input, siteDiaryIdentifier: { orderDbId, date } }
  const { data, ...result } = await runMutation(SiteDiaryActualQuantities, { variables, sending })
  return { ...result, id: data?.saveSiteDiaryActualQuantities?.siteDiary?.siteDiaryDbId }
}

/** The same record as the quantity of the diary by sections. */
export const quantityWrite: Write<DayQuantity, Saved> = {
  name: 'siteDiaryQuantity',
  before: (day) => idsBefore({ quantity: day.quantity }, () => readDay(day)),
  send: save,
  async find(day, first) {
    const answer = await readDay(day)
    const arrived = await findArrived({ quantity: day.quantity }, async () => answer, first)
    const { supervisorSiteDiary: diary } = answer
    return arrived && diary ? { success: true, arrived, id: decodeGlobalId(diary.id) } : undefined
  },
  correct: ({ arrived }, { quantity, ...day }, sending) =>
    save({ ...day, quantity: inPlaceOf(arrived!, { quantity }).quantity! }, sending),
}

const toldOf = ({ amount, comment }: SavedQuantity) => ({ amount: amount ?? null, comment: comment ?? '' })

const uploadQuantityImages = (images: ActualQuantityFormValues['addImages']) =>
  Promise.all(images.map((image) => uploadWithSignedUrl(image, 'siteDiaryQuantity')))

/** Only what its user has changed goes out. `begun`: what the form began with. */
async function send(
  { amount, comment, addImages, removeImages }: ActualQuantityFormValues,
  begun: SavedQuantity,
  draft: string,
): Promise<number> {
  const here = inThisSession()
  const { siteDiarySummary, dateText: date } = SiteDiaryStore
  const paths = await here(uploadQuantityImages(addImages))
  const identifier = { orderDbId: siteDiarySummary.order!.id, date }
  let edit = { found: begun, own: { amount, comment } }
  const save = () =>
    saveEdit<SavedQuantity, ReturnType<typeof toldOf>, Saved>({
      ...edit,
      toFields: toldOf,
      describe: () => (name, newest) => String(newest[name]),
      read: () => readDay(identifier).then((day) => day.supervisorSiteDiary?.outputActual ?? {}),
      send(told, newest) {
        // Nobody is asked twice about the same.
        edit = { found: newest, own: told }
        const images = { addImages: paths, removeImages: removeImages.map(({ id }) => id) }
        const quantity = { ...changesIn(told, newest), ...images }
        const sending = { draft, isStored: true, isQuiet: true, looksFirst: true }
        return sendOnce(quantityWrite, { ...identifier, quantity, over: newest }, sending)
      },
    })
  const { success, id, error } = await here(withSecondTry<Saved>(save, isOpen))
  if (!success || !id) throw new Error(error ?? t('Error'))
  return id
}

/** Goes to the server at once; the page closes when it is there. Nothing is sent without its pictures. */
export async function saveActualQuantity(
  values: ActualQuantityFormValues,
  begun: SavedQuantity,
  draft: string,
): Promise<void> {
  const { actionId } = RouteStore
  const { id: openDiary } = SiteDiaryStore.siteDiarySummary
  try {
    await whileSessionLasts(async (here) => {
      const id = await here(send(values, begun, draft))
      if (SiteDiaryStore.siteDiarySummary.id === openDiary) SiteDiaryStore.updateSiteDiaryDBId(id)
      // The supervisor may have left it meanwhile.
      if (RouteStore.actionId === actionId) RouteStore.popModal()
    })
  } catch (error) {
    MessageService.addMessage({ text: t('quantity.fail', errorText(error)), variant: 'error' })
  }
}
