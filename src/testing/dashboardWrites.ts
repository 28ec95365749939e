import type { SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import type { WriteName } from '#/data/writing/writeNames'
import { encodeGlobalId } from '#/util/globalId'
import type { Worker, WriteRow } from './writeRow'

const MIA = 11
const SAM = 12
const WES = 14

/** What can come into a diary. */
export type DiaryAddition = Extract<keyof SupervisorSaveSiteDiaryInput, `add${Capitalize<string>}`>
type DashboardWrite = Extract<
  WriteName,
  'leave' | 'orderMessage' | 'pushedShifts' | 'siteDiaryQuantity' | 'siteDiarySignatures' | 'staff'
>

const form = { draft: 'form', isStored: true, isQuiet: true }
const both = ['First', 'Second']
const latest = (table: { all(): { id: number }[] }) => table.all().at(-1)!.id

/** For tests: what goes to the dashboard API once. */
export function dashboardWrites(worker: Worker): Record<DashboardWrite | DiaryAddition, WriteRow> {
  const order = () => worker.work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
  const shifts = (isWanted: (date: string) => boolean) =>
    worker.work.shifts.where(
      ({ orderRoleId, startAt }) =>
        worker.work.orderRoles.need(orderRoleId).orderId === order().id && isWanted(startAt.slice(0, 10)),
    )
  const identifier = () => ({ orderId: encodeGlobalId('Order', order().id)!, date: worker.work.today() })
  const diary = () =>
    worker.work.diaries.find(({ orderId, date }) => orderId === order().id && date === worker.work.today())
  const ofDiary = ({ siteDiaryId }: { siteDiaryId: number | null }) =>
    !!siteDiaryId && siteDiaryId === diary()?.id
  const idOf = (type: string, table: { all(): { id: number }[] }) => encodeGlobalId(type, table.all()[0]!.id)!

  const section = (
    input: (text: string) => SupervisorSaveSiteDiaryInput,
    there: () => (string | null)[],
  ): WriteRow => ({
    userId: SAM,
    at: { operation: 'saveSiteDiary' },
    async send(_app, text) {
      const { diaryWrite } = await import('#/sitediary/diaryWrite')
      const { sendOnce } = await import('#/data/writing/sendOnce')
      return sendOnce(diaryWrite, { siteDiaryIdentifier: identifier(), input: input(text) }, form)
    },
    there: () => there().map(String),
    corrected: ['Second'],
  })
  const anonymous = (...how: Parameters<typeof section>): WriteRow => ({
    ...section(...how),
    isAnonymous: true,
  })
  const staffed = () => shifts((date) => date > worker.work.today())[0]!
  const machine = (text: string) => worker.work.assets.all()[both.indexOf(text)]!.id

  return {
    leave: {
      at: { operation: 'addWorkerLeaveRequest' },
      async send(_app, description) {
        const { addLeave } = await import('#/profile/leave/addLeave')
        const leaveTypeId = idOf('LeaveRequestType', worker.work.leaveTypes)
        const days = { startDate: '2030-05-03', endDate: '2030-05-04' }
        return { success: await addLeave({ leaveTypeId, description, ...days }, 'form') }
      },
      there: () =>
        worker.work.leaveRequests
          .where(({ status }) => status === 'PENDING')
          .map(({ description }) => description ?? ''),
      corrected: ['Second'],
      isOnly: true,
      giveAway: () => worker.work.leaveRequests.change(latest(worker.work.leaveRequests), { createdBy: SAM }),
    },
    orderMessage: {
      at: { operation: 'addOrderMessage' },
      async send(_app, comment) {
        const { sendMessage } = await import('#/order-messages/conversation/sendMessage')
        return { success: await sendMessage({ orderId: order().id, comment }, 'form') }
      },
      there: () => worker.work.messages.all().map(({ comment }) => comment),
      giveAway: () => worker.work.messages.change(latest(worker.work.messages), { userId: SAM }),
      corrected: both,
    },
    pushedShifts: {
      userId: SAM,
      at: { operation: 'pushOrderShifts' },
      async send(_app, description) {
        const { pushWrite } = await import('#/orders/shifts/pushShifts')
        const { sendOnce } = await import('#/data/writing/sendOnce')
        const today = shifts((date) => date === worker.work.today())[0]!
        if (!this.there().some((pushed) => both.includes(pushed)))
          worker.work.shifts.change(today.id, { description })
        const { orderId: id, date: pushDate } = identifier()
        const { readAnew } = await import('#/data/dashboard/readAnew')
        const { getOrderShifts } = await import('#/data/dashboard/documents')
        const shown = (await readAnew(getOrderShifts, { orderDbId: order().id })).shifts!
        return sendOnce(pushWrite, { id, dbId: order().id, pushDate, shown }, form)
      },
      there: () => shifts((date) => date > worker.work.today()).map(({ description }) => description),
      corrected: ['First'],
    },
    siteDiaryQuantity: {
      userId: SAM,
      at: { operation: 'SiteDiaryActualQuantities' },
      async send(_app, text) {
        const { quantityWrite } = await import('#/sitediary-orders/records/quantities/saveActualQuantity')
        const { sendOnce } = await import('#/data/writing/sendOnce')
        const quantity = { amount: 5, addImages: [`demo/${text}.png`] }
        return sendOnce(quantityWrite, { orderDbId: order().id, date: worker.work.today(), quantity }, form)
      },
      there: () => (diary()?.quantity?.images ?? []).map(({ file }) => file.replace(/^demo\/|\.png$/g, '')),
      corrected: ['Second'],
    },
    siteDiarySignatures: {
      userId: SAM,
      at: { operation: 'submitSiteDiary' },
      async send(_app, text) {
        const { signaturesWrite } = await import('#/sitediary/signoff/submitSiteDiary')
        const { contentOf } = await import('#/sitediary/diaryContent')
        const { readSiteDiary } = await import('#/sitediary/readSiteDiary')
        const { sendOnce } = await import('#/data/writing/sendOnce')
        const shown = contentOf(await readSiteDiary(identifier()))
        const emails = [`${text}@example.org`]
        const signOff = { signatures: { signature: `data:${Math.random()}` }, weather: [], emails, shown }
        return sendOnce(signaturesWrite, { siteDiaryIdentifier: identifier(), ...signOff }, form)
      },
      there: () => worker.platform.outbox.flatMap(({ to }) => to.map((address) => address.split('@')[0]!)),
      corrected: ['First'],
      isOnly: true,
    },
    staff: {
      userId: SAM,
      at: { operation: 'allocateResources' },
      async send(_app, text) {
        const { onAllocateResources } = await import('#/orders/staffing/saveAllocations')
        const asset = { id: machine(text), name: text, picture: null }
        const shiftId = encodeGlobalId('Shift', staffed().id)!
        return onAllocateResources(shiftId, [{ id: 'staged', asset }], 'form')
      },
      there: () =>
        worker.work.allocations
          .where(({ shiftId, assetId }) => shiftId === staffed().id && !!assetId)
          .map(({ assetId }) => both.find((text) => machine(text) === assetId) ?? ''),
      corrected: both,
    },
    addNotes: anonymous(
      (description) => ({ addNotes: [{ description }] }),
      () => diary()?.notes.map(({ description }) => description) ?? [],
    ),
    addMaterialTransactions: anonymous(
      (comments) => ({
        addMaterialTransactions: [
          { materialId: idOf('Material', worker.work.materials), quantity: 6, rate: 2.5, comments },
        ],
      }),
      () => worker.work.materialTransactions.where(ofDiary).map(({ comments }) => comments),
    ),
    addOrderActivityActuals: anonymous(
      (comment) => ({
        addOrderActivityActuals: [
          {
            activityId: idOf('Activity', worker.work.activities),
            amount: 12,
            comment,
            addImages: [`demo/${comment}.png`],
          },
        ],
      }),
      () =>
        diary()?.progress.map(({ comment, images }) => (images.length === 1 ? comment : 'pictures')) ?? [],
    ),
    addTimesheets: {
      ...section(
        (comments) => ({
          addTimesheets: [
            {
              date: worker.work.today(),
              workerId: WES,
              workerRoleId: worker.work.roles.all()[0]!.id,
              comments,
              coordinates: { latitude: Math.random(), longitude: 153 },
            },
          ],
        }),
        () =>
          worker.work.timesheets
            .where(({ userId, orderId }) => userId === WES && orderId === order().id)
            .map(({ comments }) => comments),
      ),
      giveAway: () => worker.work.timesheets.change(latest(worker.work.timesheets), { createdBy: MIA }),
    },
  }
}
