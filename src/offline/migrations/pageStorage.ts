/*
 * Brings what the first versions kept in the page's own storage into today's storage, in three
 * steps. One moves single values and the password, one turns the list of saved forms into records
 * by form id, and the last gives those records ids of their own. The last reads what the second
 * has written under `forms_multisave`, so their order matters.
 */
import { makeFormattedDate } from '#/util/formattedDate'
import { browserLocalStorage } from '../browserLocalStorage'
import { createSavedId } from '../SavedItemsStore'
import { sharedPreferenceKeys } from '../storageKeys'
import { storageService } from '../storageService'
import { OLD_PASSWORD_KEY, takeOverPassword } from './secrets'

/** The first versions kept everything in the page's own storage. */
export async function moveSharedPreferences(): Promise<void> {
  const moved = sharedPreferenceKeys.map(async (key) => {
    const text = browserLocalStorage.getItem(`ls.${key}`)
    if (text) await storageService.setItem(key, JSON.parse(text))
  })
  const password = browserLocalStorage.getItem(`ls.${OLD_PASSWORD_KEY}`)
  if (password) {
    await takeOverPassword(password)
    // Reached when the password was moved, could not be read or was dropped in a browser. Any
    // other failure throws before this and leaves the text where it was.
    browserLocalStorage.removeItem(`ls.${OLD_PASSWORD_KEY}`)
  }
  await Promise.all(moved)
}

interface OldFormResult {
  order_id?: number
  order_resource_date_id?: number
  form?: { title?: string }
}

/**
 * What `moveSavedForms` writes and `reshapeSavedForms` takes apart again.
 */
interface OldSavedForm {
  createdTime: string
  updatedTime: string
  allocationId?: number
  orderId?: number
  formResult: OldFormResult
  formId: number
}

/** Saved forms were a list of pairs of a form's id and its answers. */
export async function moveSavedForms(): Promise<void> {
  const text = browserLocalStorage.getItem('forms.inProgress')
  if (!text) return
  let pairs: [string | number, OldFormResult][]
  try {
    // Entries without answers go, such as `[11, null]` or a bare number.
    pairs = (JSON.parse(text) as typeof pairs).filter((pair) => pair?.[1])
  } catch {
    // A text that is not JSON stays where it is, and the migration goes on without it.
    return
  }
  // The old list had no times, so both become the time of the move.
  const time = makeFormattedDate().as('apiPost')
  const forms = pairs.map(([formId, formResult]): [string, OldSavedForm] => [
    String(formId),
    {
      createdTime: time,
      updatedTime: time,
      allocationId: formResult.order_resource_date_id,
      orderId: formResult.order_id,
      formResult,
      formId: Number(formId),
    },
  ])
  await storageService.setItem('forms_multisave', Object.fromEntries(forms))
  // Only after the new records are stored: if storing fails, the old list is still there.
  browserLocalStorage.removeItem('forms.inProgress')
}

/** Gives each saved form an id of its own, in place of its form's, and the shape of today's drafts. */
export async function reshapeSavedForms(): Promise<void> {
  await storageService.changeItem('forms_multisave', (stored) => {
    // `Object` makes an empty object of null or undefined, so nothing stored means no drafts.
    const drafts = Object.entries(Object(stored) as Record<string, OldSavedForm | null>)
    return Object.fromEntries(
      drafts.map(([key, record]) => {
        // Broken records and those already in the new shape stay under their key, so a second run
        // does not give them new ids.
        if (!record?.formResult) return [key, record]
        const { formResult, formId, ...rest } = record
        const savedId = createSavedId()
        const title = formResult.form?.title ?? ''
        // A record under '12' with `formId` 12 gets `id` 12 and moves to the new key, which its
        // item carries as `id` too.
        return [savedId, { ...rest, id: formId, title, item: { ...formResult, id: savedId } }]
      }),
    )
  })
}
