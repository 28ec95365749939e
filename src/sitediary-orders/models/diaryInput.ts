import { DateTime } from 'luxon'
import type { DiaryTimesheet, SiteDiaryInput } from '#/data/queryapi/writes/siteDiaries'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { textOf } from '#/state/edits'
import { workedTasks, type Diary, type DiaryTask } from './Diary'
import { hoursFields, itemFields, tellRow } from './diaryFields'
import { idThere, type DiaryMaterial, type DiaryNote, type SiteDiaryWeatherReading } from './diaryRecords'
import type { TimeBlock } from './TimeBlock'

const toTimesheet = ({ orderTask }: DiaryTask, block: TimeBlock, diary: Diary) =>
  ({
    id: block.timesheet?.id,
    user: block.worker.id,
    task: orderTask.task.id,
    ...tellRow(hoursFields(), block, diary),
    allocation: block.allocation?.id,
  }) as DiaryTimesheet

/** The hours of everybody who worked. */
export const buildSiteDiaryTimesheets = (diary: Diary): DiaryTimesheet[] =>
  workedTasks(diary).flatMap((task) => task.timeBlocks.map((block) => toTimesheet(task, block, diary)))

export const tellNote = ({ description, attachment }: Omit<DiaryNote, 'id'>) => ({
  description: description || null,
  attachment: attachment?.s3Path ?? null,
})

const content = (diary: Diary, emails: readonly string[]) => {
  const { client, project, signature, weather } = diary.summary
  return {
    client: client?.id,
    project: project?.id,
    order: diary.order.id,
    site_diary_date: diary.date,
    client_signature: signature?.clientSignature ?? null,
    client_signature_name: signature?.clientName ?? null,
    weather,
    signature: signature?.supervisorSignature ?? null,
    signature_name: signature?.supervisorName ?? null,
    timesheets: buildSiteDiaryTimesheets(diary),
    notes: diary.notes.map(tellNote),
    contact_emails: [...emails],
    additional_answers: diary.additionalAnswers,
  }
}

/** Items made on the device have an id that starts with "_", and none at the server. */
const toKnownItem = (item: DiaryMaterial, diary: Diary) => {
  const told = tellRow(itemFields, item, diary) as Record<string, unknown>
  const { work_item = null, supplier = null, asset = null, ...rest } = told
  const id = idThere(item)
  return { id: /^\d+$/.test(id) ? Number(id) : null, ...rest, work_item, supplier, asset }
}

/** A new diary. */
export const buildSiteDiaryCreate = (
  diary: Diary,
  emails: readonly string[] = [],
  weather: readonly SiteDiaryWeatherReading[] | null = null,
): SiteDiaryInput => ({
  ...content(diary, emails),
  material_transactions: diary.materialTransactions.map((item) => tellRow(itemFields, item, diary)),
  additional_questions: diary.additionalQuestions,
  weather_data: FeatureFlags.appEnableSiteDiaryWeather.isEnabled()
    ? (weather ?? []).map(({ measuredAt, ...reading }) => ({
        ...reading,
        measured_at: DateTime.fromISO(measuredAt).toISO({ suppressMilliseconds: true }),
      }))
    : [],
})

/** The same for one that has a record at the server already. */
export const buildSiteDiarySubmit = (id: number, ...told: Parameters<typeof buildSiteDiaryCreate>) => ({
  id,
  ...buildSiteDiaryCreate(...told),
})

/** One that was handed in before. */
export const buildSiteDiaryUpdate = (id: number, diary: Diary, emails: readonly string[] = []) => ({
  id,
  ...content(diary, emails),
  material_transactions: diary.materialTransactions.map((item) => toKnownItem(item, diary)),
})

/** What people read in a diary, in whatever order: they sign nothing else. */
export function tellDiary(diary: Diary): object {
  const { weather, timesheets, material_transactions, notes, additional_answers } = buildSiteDiaryUpdate(
    0,
    diary,
  )
  const inAnyOrder = (rows: readonly object[]) => rows.map((row) => textOf({ ...row, id: undefined })).sort()
  return {
    weather,
    timesheets: inAnyOrder(timesheets),
    items: inAnyOrder(material_transactions),
    notes: inAnyOrder(notes),
    answers: inAnyOrder(additional_answers ?? []),
  }
}
