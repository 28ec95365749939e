/*
 * Turns the loosely typed arguments of mutations into calls on the write functions and the world,
 * and shapes their results into small answers. The handlers sit in a table by group and mutation
 * name and share the one `asked` taken at the start, so a table belongs to the request it was
 * built from. A refusal is thrown, not returned. Before the table is handed out, each handler is
 * wrapped in `work.together`, so a handler runs inside that group of changes and needs no undoing
 * of its own.
 */
import { Refusal } from '../../http'
import { cancelLeave, requestLeave } from '../../world/leave'
import { addMessage } from '../../world/messages'
import type { Qualification } from '../../world'
import type { Asked } from '../asked'
import type { Arguments, Fields } from '../execute'
import { orderStatuses } from '../views/orders'
import { signOlderDiary, type DiaryInput } from './diaries'
import { addDocket, previewDocket, type DocketInput } from './dockets'
import { documentOf } from './answers'
import {
  changeFormResult,
  deleteInProgress,
  lock,
  refreshLock,
  unlock,
  type FormResultInput,
} from './formResults'
import {
  createCapturedDocket,
  createMaterialTransaction,
  deleteMaterialTransaction,
  updateMaterialTransaction,
  type MaterialInput,
} from './materials'
import { addOrder, type OrderInput } from './orders'
import { changePassword, takeProof, updateUnavailability, updateUser } from './people'

/**
 * One mutation: it gets the raw arguments and gives whatever the caller is to see. The argument
 * types are not checked here, so handlers convert and test what they use.
 */
type Write = (args: Arguments) => unknown

/**
 * Both a list and a single address are accepted, because different mutations send one or the
 * other.
 */
interface Email {
  from?: string
  recipients?: string[]
  recipient?: string
  subject?: string
  body?: string
}

/** Every mutation, under the name of what it changes. */
export function writes(asked: Asked): Fields {
  // The handlers below close over these three, so they act for this user without being told who it
  // is.
  const { work, user, older } = asked
  // Fixes the folder first and takes the file name later, so that one line in the table is enough
  // for an upload mutation.
  const sign =
    (folder: string): Write =>
    ({ filename }) =>
      asked.upload(folder, filename)
  // Shared by the document, asset and docket mails.
  const email = (input: unknown) => {
    // `Object` turns null or undefined into an empty object, so a missing input ends in the
    // refusal below and not in a TypeError. Subject and body fall back to empty text only when
    // absent; a null passes through.
    const { recipients, recipient, subject = '', body = '' } = Object(input) as Email
    // A list wins over a single address, and a falsy answer from `mail` becomes a 400. The success
    // answer is therefore given only after `mail` has accepted the letter.
    if (!asked.mail(recipients ?? recipient, subject, body)) throw new Refusal(400, 'Nobody to send it to')
    return { emailSent: true, success: true }
  }
  // The kind comes from the mutation's name, not from the input, so `takeProof` can refuse a
  // competency that is sent as an induction.
  const proof =
    (kind: Qualification['kind']): Write =>
    ({ documentUpload }) => ({ id: takeProof(asked, kind, Object(documentUpload)) })
  // Gives NaN when the input or its id is missing: `Object(undefined)` has no id, and
  // `Number(undefined)` is NaN. An id sent as "12" becomes 12, which matters because ids are
  // compared as numbers.
  const idIn = (input: unknown) => Number((Object(input) as { id?: unknown }).id)

  // The outer key is the group, the inner one the mutation. A new write needs just an entry here,
  // since the loop at the end wraps whatever the table holds.
  const groups: Record<string, Record<string, Write>> = {
    Users: {
      createSignedUrl: sign('people'),
      update: (args) => updateUser(asked, Object(args.user)),
      updateOwnPassword: ({ password }) => changePassword(asked, password),
      updateUnavailability: (args) => updateUnavailability(asked, args),
      registerUserDevice: ({ input }) => {
        // The two names are renamed on reading, and an absent service becomes '' in the test
        // below, so it is refused like an unknown one.
        const { device_id: device, service } = Object(input) as { device_id?: string; service?: string }
        if (!device || !['APNS', 'FCM'].includes(service ?? ''))
          throw new Refusal(400, 'A device is expected')
        // Devices are keyed by their own id, so registering a known device again replaces its
        // entry, also when another user had it before.
        older.devices.set(device, { userId: user.userId, service: service! })
        return { user_device_id: device }
      },
      updateUserDevice: ({ input }) => {
        const { device_id: device, old_device_id: old } = Object(input) as Record<string, string>
        // The service isn't sent with an update, so it is carried over from the old id, or else
        // from the new one if that is known. An old id stored with APNS thus gives the new id
        // APNS; with neither known it is FCM.
        const known = older.devices.get(old) ?? older.devices.get(device)
        // The old id has to go before the new one is set. When both are the same, the other order
        // would delete the entry just written.
        older.devices.delete(old)
        older.devices.set(device, { service: known?.service ?? 'FCM', userId: user.userId })
        return { user_device_id: device }
      },
      deregisterUserDevice: ({ input }) => {
        const { device_id: device } = Object(input) as { device_id: string }
        older.devices.delete(device)
        return { user_device_id: device }
      },
    },
    FormResults: {
      // The form is looked up before the upload path is made, and the folder uses the id of the
      // found form instead of the text that was sent.
      createSignedUrl: ({ form_id, filename }) =>
        asked.upload(`forms/${work.forms.need(Number(form_id)).id}`, filename),
      createLock: ({ input }) => lock(asked, idIn(input)),
      // Unlike `createLock`, this works only while the user still holds a lock that has not run
      // out.
      refreshLock: ({ input }) => refreshLock(asked, idIn(input)),
      unlock: ({ input }) => unlock(asked, idIn(input)),
      addNewVersion: ({ input }) => {
        // `form_result` names the result to change, and the rest is its new content. The final
        // `true` notes the time and user of the last change in `pastVersions` before they are
        // overwritten.
        const { form_result, ...content } = Object(input) as FormResultInput & { form_result: number }
        return { form_result_id: changeFormResult(asked, Number(form_result), content, true).id }
      },
      deleteInProgressForm: ({ input }) => {
        // Throws for a result that has been submitted, so the id below is answered only after the
        // removal.
        deleteInProgress(asked, idIn(input))
        return { id: idIn(input) }
      },
      preview: ({ id }) => {
        // Draws the answers as they are stored, so changes not yet saved don't show in the
        // preview.
        const { formId, answers } = work.formResults.need(Number(id))
        const { title } = work.forms.need(formId)
        return { document_path: documentOf(asked, `previews/${Number(id)}`, title, answers) }
      },
    },
    DigitalDockets: {
      createSignedUrl: sign('digital-dockets'),
      create: ({ docket }) => ({ id: addDocket(asked, Object(docket) as DocketInput).id }),
      preview: ({ docket }) => ({ document_path: previewDocket(asked, Object(docket)) }),
      email: ({ emails: input }) => {
        // Here `emails` is the list of addresses. It is taken out under another name and put back
        // as `recipients`, the name that `email` reads.
        const {
          id,
          emails: recipients,
          ...letter
        } = Object(input) as Email & { id?: unknown; emails?: string[] }
        // Needed for its check alone: a letter about an unknown docket stops before anything is
        // mailed.
        work.digitalDockets.need(Number(id))
        return email({ ...letter, recipients })
      },
    },
    Dockets: {
      createSignedUrl: sign('dockets'),
      create: ({ docket }) => ({ id: createCapturedDocket(asked, Object(docket)) }),
    },
    DocumentUploads: {
      createSignedAttachmentUrl: sign('qualifications'),
      uploadCompetency: proof('competency'),
      uploadInduction: proof('induction'),
    },
    SiteDiary: Object.fromEntries([
      ['createNoteSignedUrl', sign('notes')],
      ...(['create', 'submit', 'update'] as const).map((name) => [
        name,
        (args: Arguments) =>
          signOlderDiary(asked, name, Object(args.site_diary ?? args.siteDiary ?? args.input) as DiaryInput),
      ]),
    ]),
    JournalEntries: {
      createJournalSignedUrl: sign('journals'),
      createOrderJournal: ({ journal }) => {
        const input = Object(journal) as Record<string, unknown>
        // The order id arrives as `identifier`. The message is shown on mobile unless the flag is
        // exactly false, so an absent flag or null shows it too.
        const message = addMessage(work, user, {
          orderId: Number(input.identifier),
          comment: String(input.comment ?? ''),
          attachment: asked.storedFile(input.attachment),
          displayInMobile: input.show_in_groundtally_app !== false,
        })
        // Built mostly from the stored message, so the caller sees what was kept, under the field
        // names of the journal.
        return {
          id: message.id,
          customer_id: user.tenantId,
          date_added: message.addedAt,
          actioned_by: work.nameOf(user.userId),
          username: user.username,
          comment: message.comment,
          attachment: asked.file(message.attachment),
          identifier: message.orderId,
          module_name: 'orders',
          show_in_groundtally_app: message.displayInMobile,
        }
      },
    },
    Documents: { emailAttachment: (args) => email(args.email) },
    AssetDocuments: { emailAttachment: (args) => email(args.email) },
    MaterialTransactions: {
      create: ({ materialTransaction }) => ({
        id: createMaterialTransaction(asked, Object(materialTransaction) as MaterialInput).id,
      }),
      update: ({ materialTransaction }) => ({
        id: updateMaterialTransaction(asked, Object(materialTransaction) as MaterialInput).id,
      }),
      delete: ({ id }) => ({ id: deleteMaterialTransaction(asked, Number(id)).id }),
    },
    Orders: {
      create: ({ order }) => ({ id: addOrder(asked, Object(order) as OrderInput).id }),
      updateOrderStatus: ({ id, status }) => {
        // The sent status must be in lower case already, because only the listed one is lowered: a
        // listed "NEW" is found by "new" but not by "NEW". The change then stores the listed
        // spelling.
        const wanted = orderStatuses.find((one) => one.status.toLowerCase() === status)
        if (!wanted) throw new Refusal(400, `There is no order status "${String(status)}"`)
        // The same module that `addOrder` asks for. An unknown status is refused first, with 400,
        // whatever the user may do.
        if (!user.modules.includes('appordercreate')) throw new Refusal(403, 'You may not change orders')
        return { id: work.orders.change(Number(id), { status: wanted.status }).id }
      },
    },
    LeaveRequests: {
      create: ({ leave_request: input }) => {
        // No user id is read from the input, so a request is made for the signed-in user.
        const { start_datetime, end_datetime, leave_type } = Object(input) as {
          start_datetime: string
          end_datetime: string
          leave_type?: { id?: unknown }
        }
        const request = requestLeave(work, user, {
          userId: user.userId,
          typeId: Number(leave_type?.id),
          startAt: asked.time(start_datetime),
          endAt: asked.time(end_datetime),
          description: null,
          attachment: null,
        })
        return { id: request.id }
      },
      delete: ({ id }) => ({ id: cancelLeave(work, user, Number(id)).id }),
    },
    BIM360: {
      generateViewableToken: () => ({
        access_token: 'local-viewer',
        refresh_token: 'local-viewer',
        expiry_date: work.now().plus({ hours: 1 }).toFormat("yyyy-MM-dd'T'HH:mm:ssZZ"),
      }),
    },
  }
  // A refused part of a write takes back the whole.
  return Object.fromEntries(
    Object.entries(groups).map(([group, members]) => [
      group,
      Object.fromEntries(
        Object.entries(members).map(([name, write]) => [
          name,
          (args: Arguments) => work.together(() => write(args)),
        ]),
      ),
    ]),
  )
}
