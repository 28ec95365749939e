import { DateTime } from 'luxon'
import type { DiaryTimesheet, SiteDiaryInput } from '#/data/queryapi/writes/siteDiaries'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { DiaryMaterial } from '../models/diaryRecords'
import { formatMinutesAsTime, timeFromDateTime, toDiaryDateTime } from '../models/diaryTime'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { SiteDiaryStore, type SiteDiaryStoreClass } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'

const openOrder = () => SiteDiaryStore.selectedOrderStore!

function toTimesheet({ orderTask }: OrderTaskStore, block: TimeBlock, date: DateTime): DiaryTimesheet {
  const { time, worker, workItems, allowances, activities = [], allocation, timesheet } = block
  const assets = [...(block.asset ? [block.asset] : []), ...(block.otherAssets ?? [])]
  return {
    id: timesheet?.id,
    user: worker.id,
    task: orderTask.task.id,
    start_time: formatMinutesAsTime(time.start),
    start_datetime: toDiaryDateTime(time.start, date),
    end_time: formatMinutesAsTime(time.end),
    end_datetime: toDiaryDateTime(time.end, date),
    ...(FeatureFlags.site_diary_activities.isEnabled() && {
      total_time: formatMinutesAsTime(time.total),
      activities: activities.map(({ start_datetime, end_datetime, activity }) => ({
        start_datetime,
        end_datetime,
        start_time: timeFromDateTime(start_datetime),
        end_time: timeFromDateTime(end_datetime),
        activity: activity.id,
      })),
    }),
    break_time: time.break,
    allowances: allowances.map(({ id }) => id),
    work_items: workItems.map((item) => ({
      work_item: item.code.id,
      start_time: toDiaryDateTime(item.time.start, date),
      end_time: toDiaryDateTime(item.time.end, date),
    })),
    allocation: allocation?.id,
    assets: assets.length > 0 ? assets.map(({ id }) => id) : null,
  }
}

/** The hours of everybody who worked. */
export const buildSiteDiaryTimesheets = (diary: SiteDiaryStoreClass = SiteDiaryStore): DiaryTimesheet[] =>
  diary.selectedOrderStore!.activeOrderTasks.flatMap((orderTask) =>
    [...orderTask.timeBlocks, ...orderTask.furtherBlocks].map((block) =>
      toTimesheet(orderTask, block, diary.siteDiarySummary.date!),
    ),
  )

const toItem = (
  { docket, otherDockets = [], ...item }: DiaryMaterial,
  { siteDiarySummary }: SiteDiaryStoreClass,
) => {
  const { client, project } = siteDiarySummary
  return {
    material: item.material.id,
    quantity: item.quantity,
    rate: item.rate,
    work_item: item.workItemCode?.id,
    supplier: item.supplier?.id,
    asset: item.asset?.id,
    comments: item.comments,
    additional_answers: item.additionalAnswers,
    additional_questions: item.additionalQuestions,
    dockets: (docket ? [docket, ...otherDockets] : otherDockets).map(({ image, number, date }) => ({
      client: client?.id,
      project: project?.id,
      ...(image && { image: { path: image.s3Path } }),
      number,
      docket_date: date,
    })),
  }
}

/** Items made on the device have an id that starts with "_", and none at the server. */
const toKnownItem = (item: DiaryMaterial, diary: SiteDiaryStoreClass) => {
  const { work_item = null, supplier = null, asset = null, ...sent } = toItem(item, diary)
  return { id: /^\d+$/.test(item.id) ? Number(item.id) : null, ...sent, work_item, supplier, asset }
}

function content(contactEmails: readonly string[], diary = SiteDiaryStore): SiteDiaryInput {
  const { client, project, order, date, signature, weather } = diary.siteDiarySummary
  const { notes, materialTransactions, additionalAnswers } = diary.selectedOrderStore!
  return {
    client: client?.id,
    project: project?.id,
    order: order!.id,
    site_diary_date: date!.toISODate()!,
    client_signature: signature?.clientSignature ?? null,
    client_signature_name: signature?.clientName ?? null,
    weather,
    signature: signature?.supervisorSignature ?? null,
    signature_name: signature?.supervisorName ?? null,
    timesheets: buildSiteDiaryTimesheets(diary),
    material_transactions: materialTransactions.map((item) => toItem(item, diary)),
    notes: notes.map(({ description, attachment }) => ({
      description: description || null,
      attachment: attachment?.s3Path ?? null,
    })),
    contact_emails: [...contactEmails],
    additional_answers: additionalAnswers,
  }
}

const weatherData = () =>
  FeatureFlags.appEnableSiteDiaryWeather.isEnabled()
    ? (openOrder().weather ?? []).map(({ measuredAt, ...reading }) => ({
        ...reading,
        measured_at: DateTime.fromISO(measuredAt).toISO({ suppressMilliseconds: true }),
      }))
    : []

export const buildSiteDiaryCreate = (contactEmails: readonly string[] = []): SiteDiaryInput => ({
  ...content(contactEmails),
  additional_questions: SiteDiaryStore.additionalQuestions,
  weather_data: weatherData(),
})

export const buildSiteDiarySubmit = (id: number, contactEmails: readonly string[] = []) => ({
  id,
  ...buildSiteDiaryCreate(contactEmails),
})

export const buildSiteDiaryUpdate = (
  id: number,
  contactEmails: readonly string[] = [],
  diary: SiteDiaryStoreClass = SiteDiaryStore,
) => ({
  id,
  ...content(contactEmails, diary),
  material_transactions: diary.selectedOrderStore!.materialTransactions.map((item) =>
    toKnownItem(item, diary),
  ),
})
