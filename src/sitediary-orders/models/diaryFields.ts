import type { DiaryTimesheet } from '#/data/queryapi/writes/siteDiaries'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { dateTimeAt } from '#/util/typedTimes'
import type { Diary } from './Diary'
import type { DiaryMaterial, OfServer } from './diaryRecords'
import { formatMinutesAsTime, timeFromDateTime, withTotal } from './diaryTime'
import type { TimeBlock } from './TimeBlock'

/**
 * A part of what a diary tells in one of its rows: as it is sent, and so compared; and what is taken of a row when this part
 * of it counts against what others have made of it.
 */
export interface DiaryField<Row> {
  tell(row: Row, diary: Diary): object
  take(mine: Row, theirs: Row): Partial<Row>
}

export const tellRow = <Row>(fields: readonly DiaryField<Row>[], row: Row, diary: Diary): object =>
  Object.assign({}, ...fields.map(({ tell }) => tell(row, diary)))

interface HoursField extends DiaryField<TimeBlock> {
  tell(block: TimeBlock, diary: Diary): Partial<DiaryTimesheet>
}
const start: HoursField = {
  tell: ({ time }, { date }) => ({
    start_time: formatMinutesAsTime(time.start),
    start_datetime: dateTimeAt(date, time.start),
  }),
  take: ({ time: mine }, { time }) => ({ time: withTotal({ ...time, start: mine.start }) }),
}
const end: HoursField = {
  tell: ({ time }, { date }) => ({
    end_time: formatMinutesAsTime(time.end),
    end_datetime: dateTimeAt(date, time.end),
  }),
  take: ({ time: mine }, { time }) => ({ time: withTotal({ ...time, end: mine.end }) }),
}
const pause: HoursField = {
  tell: ({ time }) => ({ break_time: time.break }),
  take: ({ time: mine }, { time }) => ({ time: withTotal({ ...time, break: mine.break }) }),
}
const workItems: HoursField = {
  tell: (block, { date }) => ({
    work_items: block.workItems.map(({ code, time }) => ({
      work_item: code.id,
      start_time: dateTimeAt(date, time.start),
      end_time: dateTimeAt(date, time.end),
    })),
  }),
  take: (mine) => ({ workItems: mine.workItems }),
}
/** Where work is told by its activities, these say when it was. */
const activities: HoursField = {
  tell: (block, diary) => ({
    ...tellRow([start, end, pause, workItems], block, diary),
    total_time: formatMinutesAsTime(block.time.total),
    activities: (block.activities ?? []).map(({ start_datetime, end_datetime, activity }) => ({
      start_datetime,
      end_datetime,
      start_time: timeFromDateTime(start_datetime),
      end_time: timeFromDateTime(end_datetime),
      activity: activity.id,
    })),
  }),
  take: (mine) => ({ time: mine.time, activities: mine.activities, workItems: mine.workItems }),
}
const allowances: HoursField = {
  tell: (block) => ({ allowances: block.allowances.map(({ id }) => id) }),
  take: (mine) => ({ allowances: mine.allowances }),
}
const assets: HoursField = {
  tell({ asset, otherAssets = [] }) {
    const all = [...(asset ? [asset] : []), ...otherAssets]
    return { assets: all.length > 0 ? all.map(({ id }) => id) : null }
  },
  take: ({ asset, otherAssets }) => ({ asset, otherAssets }),
}

/** Of a worker's hours, what is told of each field. How they are read from the server stands in `timesheetBlocks.ts`. */
const hours = {
  time: [start, end, pause],
  workItems: [workItems],
  activities: [activities],
  allowances: [allowances],
  asset: [assets],
  otherAssets: [],
} satisfies Record<Exclude<keyof TimeBlock, 'worker' | 'allocation' | 'timesheet'>, readonly HoursField[]>

export function hoursFields(): readonly HoursField[] {
  const { time, workItems: items, activities: entries, ...others } = hours
  const work = FeatureFlags.site_diary_activities.isEnabled() ? entries : [...time, ...items]
  return [...work, ...Object.values(others).flat()]
}

type ItemName = Exclude<keyof DiaryMaterial, keyof OfServer>
type TellItem = DiaryField<DiaryMaterial>['tell']

/** Of a chargeable item, what is told of each field. */
const item: Record<Exclude<ItemName, 'otherDockets'>, TellItem> = {
  material: ({ material }) => ({ material: material.id }),
  quantity: ({ quantity }) => ({ quantity }),
  rate: ({ rate }) => ({ rate }),
  workItemCode: ({ workItemCode }) => ({ work_item: workItemCode?.id }),
  supplier: ({ supplier }) => ({ supplier: supplier?.id }),
  asset: ({ asset }) => ({ asset: asset?.id }),
  comments: ({ comments }) => ({ comments }),
  additionalAnswers: ({ additionalAnswers }) => ({ additional_answers: additionalAnswers }),
  additionalQuestions: ({ additionalQuestions }) => ({ additional_questions: additionalQuestions }),
  docket: ({ docket, otherDockets = [] }, { summary: { client, project } }) => ({
    dockets: (docket ? [docket, ...otherDockets] : otherDockets).map(({ image, number, date }) => ({
      client: client?.id,
      project: project?.id,
      ...(image && { image: { path: image.s3Path } }),
      number,
      docket_date: date,
    })),
  }),
}

export const itemFields = (Object.keys(item) as (keyof typeof item)[]).map(
  (name): DiaryField<DiaryMaterial> => ({
    tell: item[name],
    take: (mine) => ({
      [name]: mine[name],
      ...(name === 'docket' && { otherDockets: mine.otherDockets }),
    }),
  }),
)
