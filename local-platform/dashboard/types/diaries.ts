/*
 * Lets supervisors open, fill in, sign and delete the site diary of an order for one day, and
 * works out the totals shown with it. Most calls name a diary by order and date and go through
 * `named`, which checks supervision before the diary is fetched. Signing stores the sign-off first
 * and then mails those who were listed. Hours, percentages and progress are not kept on the diary
 * but calculated from timesheets and the order when asked for.
 */
import type {
  FileUploadType,
  SaveNewSiteDiaryIdentifier,
  SaveSiteDiaryActualQuantitiesInput,
  SiteDiaryIdentifier,
  SiteDiaryWeatherInput,
  SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import { Refusal } from '../../http'
import type { MaterialTransaction, SiteDiary, StoredImage, Work } from '../../world'
import { deleteDiary, diaryOf, diaryState, outputUntil, percentOf, signDiary } from '../../world/diaries'
import { breakMinutes, payableHours } from '../../world/hours'
import { allocationsOn, needSupervision } from '../../world/orders'
import { received } from '../../world/times'
import { address, fields, type Context, type TypeSet } from '../context'
import { saveQuantity, saveSections } from '../diarySections'
import { databaseId } from '../ids'

/**
 * A diary is addressed by its order and day here, so the client needs no diary id.
 */
interface Named {
  siteDiaryIdentifier: SiteDiaryIdentifier
}

interface SignOffArgs extends Named {
  completedAt: string
  supervisorSignature?: string
  clientName?: string
  clientSignature?: string
  weather?: SiteDiaryWeatherInput[]
  emails?: string[]
}

/** The diary that an identifier names, for those who supervise its order */
function named({ work, caller }: Context, { orderId, date }: SiteDiaryIdentifier): SiteDiary {
  // Comes first because it throws for those who do not supervise the order: `diaryOf` then never
  // runs for them.
  const order = needSupervision(work, caller.user, databaseId(orderId, 'Order'))
  return diaryOf(work, order.id, date)
}

/**
 * Goes by the link to the diary, whereas `supervisorTimesheets` goes by order and date. The two
 * can differ for a timesheet that is not linked to the diary.
 */
const timesheetsOf = (work: Work, { id }: SiteDiary) =>
  work.timesheets.where(({ siteDiaryId }) => siteDiaryId === id)

/**
 * Starts at 0, so a diary without timesheets has 0 hours and not null.
 */
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

export const diaryTypes: TypeSet = {
  queries: {
    supervisorSiteDiary: (_, { siteDiaryIdentifier }: Named, context) => named(context, siteDiaryIdentifier),
    supervisorTimesheets: (_, { siteDiaryIdentifier }: Named, context) => {
      // Order and date are taken from the diary found, so the order id is already a database id
      // and can be compared with that of the timesheets.
      const { orderId, date } = named(context, siteDiaryIdentifier)
      return {
        timesheets: context.work.timesheets.where(
          (timesheet) => timesheet.orderId === orderId && timesheet.date === date,
        ),
      }
    },
    supervisorTrackingAllocations: (
      _,
      { siteDiaryIdentifier, includeAsset }: Named & { includeAsset?: boolean },
      context,
    ) => {
      const { orderId, date } = named(context, siteDiaryIdentifier)
      // Allocations without a worker are left out unless `includeAsset` is set; those with a
      // worker are listed either way.
      return {
        trackingAllocations: allocationsOn(context.work, orderId, date).filter(
          ({ userId }) => includeAsset || userId !== null,
        ),
      }
    },
    siteDiary: (_, { dbId }: { dbId?: number }, { work, caller }) => {
      const diary = work.diaries.need(dbId)
      // This query has no order to pass to `named`, so the order is taken from the diary and
      // checked before anything is returned.
      needSupervision(work, caller.user, diary.orderId)
      return diary
    },
  },
  mutations: {
    supervisorSaveSiteDiary: (
      _,
      { siteDiaryIdentifier, input }: Named & { input: SupervisorSaveSiteDiaryInput },
      context,
    ) => saveSections(context, named(context, siteDiaryIdentifier), input),
    supervisorSubmitSiteDiary: (_, args: SignOffArgs, context) => {
      const { work, caller } = context
      const { clientName, clientSignature } = args
      // Both or neither: a name without a signature is refused here, before the diary is touched.
      if (Boolean(clientName) !== Boolean(clientSignature))
        throw new Refusal(400, "The client's name and signature belong together")
      // Every time goes through `received` with the time zone of `work`, and what was left out is
      // stored as null. The client is one record or null, which is what `isClientApproved` reads.
      const diary = signDiary(work, caller.user, named(context, args.siteDiaryIdentifier), {
        at: received(args.completedAt, work.timeZone),
        signature: args.supervisorSignature ?? null,
        client: clientName && clientSignature ? { name: clientName, signature: clientSignature } : null,
        weather: (args.weather ?? []).map((reading) => ({
          measuredAt: received(reading.measuredAt, work.timeZone),
          timezone: reading.timezone ?? null,
          coordinates: reading.coordinates ?? null,
          location: reading.location ?? null,
          description: reading.description ?? null,
          temperatureDegreesC: reading.temperatureDegreesC ?? null,
          rainMm: reading.rainMm ?? null,
          snowMm: reading.snowMm ?? null,
        })),
      })
      // Blank entries are dropped; if no address remains, no mail is sent.
      const to = (args.emails ?? []).filter(Boolean)
      const order = work.orders.need(diary.orderId)
      // Comes after `signDiary`, so a sign-off that is refused mails nobody.
      if (to.length)
        context.send({
          to,
          subject: `Site diary of ${diary.date}: ${order.name}`,
          body: `${work.nameOf(caller.userId)} signed the site diary of order ${order.id} for ${diary.date}.`,
        })
      return diary
    },
    deleteSiteDiary: (_, { siteDiaryId }: { siteDiaryId: string }, { work, caller }) => {
      deleteDiary(work, caller.user, databaseId(siteDiaryId, 'SiteDiary'))
      // The id goes back exactly as it was sent, without reading the diary again.
      return { siteDiaryId }
    },
    // The lookup in `named` is all that happens here, with the database id of the order in the
    // place of its global one.
    initialiseSiteDiary: (_, { date, orderDbId }: { date: string; orderDbId: number }, context) => ({
      siteDiary: named(context, { orderId: orderDbId, date }),
    }),
    saveSiteDiaryActualQuantities: (
      _,
      {
        input,
        newSiteDiaryIdentifier: identifier,
        siteDiaryId,
      }: {
        input: SaveSiteDiaryActualQuantitiesInput
        newSiteDiaryIdentifier?: SaveNewSiteDiaryIdentifier
        siteDiaryId?: string
      },
      context,
    ) => {
      // The diary's own id wins if both are given; the order and day are then ignored.
      const diary = siteDiaryId
        ? context.work.diaries.need(databaseId(siteDiaryId, 'SiteDiary'))
        : identifier && named(context, { orderId: identifier.orderDbId, date: identifier.date })
      // Reached when neither the id nor the order and day were sent.
      if (!diary) throw new Refusal(400, 'Which site diary?')
      return { siteDiary: saveQuantity(context, diary, input) }
    },
    makeFileUploadUrl: (
      _,
      { uploadType, fileName }: { uploadType: FileUploadType; fileName: string },
      { storage, caller },
    ) => {
      // The tenant's id leads the folder, which keeps the uploads of tenants apart. Only a URL and
      // the path are handed out; the file does not pass through this call.
      const { url, path } = storage.upload(`${caller.tenantId}/${uploadType}`, fileName)
      return { url, filePath: path }
    },
  },
  types: {
    SiteDiary: fields<SiteDiary>({
      status: (diary) => diaryState(diary),
      createdBy: ({ createdBy }, _, { work }) => work.user(createdBy),
      submittedAt: ({ submission }) => submission?.at,
      // A diary that is not yet signed has no submission, and without this test reading its
      // `userId` would throw.
      submittedBy: ({ submission }, _, { work }) => submission && work.user(submission.userId),
      supervisorSignature: ({ submission }) => submission?.signature,
      supervisorSignatureName: ({ submission }, _, { work }) => submission && work.nameOf(submission.userId),
      clientSignature: ({ client }) => client?.signature,
      clientSignatureName: ({ client }) => client?.name,
      isClientApproved: ({ client }) => client !== null,
      order: ({ orderId }, _, { work }) => work.orders.need(orderId),
      site: ({ orderId }, _, { work }) => work.siteOf(work.orders.need(orderId)),
      payableHours: (diary, _, { work }) =>
        sum(timesheetsOf(work, diary).map((timesheet) => payableHours(work, timesheet))),
      // Minutes are added up before dividing: breaks of 30 and 45 minutes give 75, which is 1.25
      // hours.
      breakHours: (diary, _, { work }) =>
        sum(timesheetsOf(work, diary).map((timesheet) => breakMinutes(work, timesheet))) / 60,
      materialTransactions: ({ id }, _, { work }) =>
        work.materialTransactions.where(({ siteDiaryId }) => siteDiaryId === id),
      // The questions belong to the order and the answers to the diary, so changed questions show
      // in older diaries as well.
      additionalQuestions: ({ orderId }, _, { work }) => work.orders.need(orderId).diaryQuestions,
      additionalAnswers: ({ answers }) => answers,
      // The diary travels along because the `OutputActual` resolvers need its order and date,
      // which a quantity alone does not have.
      outputActual: (diary) => diary.quantity && { ...diary.quantity, diary },
      orderActivityActuals: ({ progress }) => progress,
    }),
    SiteDiaryNote: fields<{ attachment: string | null }>({
      attachment: ({ attachment }, _, context) => address(context, attachment),
    }),
    StoredImage: fields<StoredImage>({ url: ({ file }, _, context) => address(context, file) }),
    OutputActual: fields<{ amount: number; diary: SiteDiary }>({
      // An order without an expected output counts as expecting 0, and `percentOf` is given that.
      percentage: ({ amount, diary }, _, { work }) =>
        percentOf(amount, work.orders.need(diary.orderId).output?.expectedAmount ?? 0),
      // Worked out up to the day of this diary, so an older diary does not show the progress of
      // today.
      progress: ({ diary }, _, { work }) => outputUntil(work, work.orders.need(diary.orderId), diary.date),
    }),
    OrderActivityActual: fields<{ activityId: number }>({
      activity: ({ activityId }, _, { work }) => work.activities.need(activityId),
    }),
    MaterialTransaction: fields<MaterialTransaction>({
      material: ({ materialId }, _, { work }) => work.materials.need(materialId),
      // Asset, supplier and activity are optional on a transaction and use `get`; the material is
      // required and uses `need`.
      asset: ({ assetId }, _, { work }) => work.assets.get(assetId),
      supplier: ({ supplierId }, _, { work }) => work.suppliers.get(supplierId),
      activity: ({ activityId }, _, { work }) => work.activities.get(activityId),
      capturedDockets: ({ capturedDocketIds }, _, { work }) =>
        capturedDocketIds.map((id) => work.capturedDockets.need(id)),
    }),
  },
}
