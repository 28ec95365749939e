import { parseJson } from '../../http'
import { payableHours } from '../../world/hours'
import type { SiteDiary } from '../../world'
import type { Asked } from '../asked'
import type { Fields } from '../execute'
import { userOf } from './people'
import { showCoordinates } from './things'

export function showDiary(asked: Asked, diary: SiteDiary): Fields {
  const { work } = asked
  const order = work.orders.need(diary.orderId)
  const project = work.projects.get(order.projectId)
  const timesheets = work.timesheets.where(({ siteDiaryId }) => siteDiaryId === diary.id)
  const minutes = Math.round(timesheets.reduce((sum, sheet) => sum + payableHours(work, sheet) * 60, 0))
  return {
    id: diary.id,
    site_diary_date: diary.date,
    client: () => asked.show.client(work.clients.need(order.clientId)),
    project: () => project && asked.show.project(project),
    order: () => asked.show.order(order),
    total_time: `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`,
    weather: diary.manualWeather,
    weather_data: diary.weather.map((reading) => ({
      coordinates: showCoordinates(reading.coordinates),
      location: reading.location,
      timezone: reading.timezone,
      measured_at: reading.measuredAt,
      description: reading.description,
      temperature: reading.temperatureDegreesC,
      rain: reading.rainMm,
      snow: reading.snowMm,
    })),
    client_signature: () => asked.file(diary.client?.signature),
    client_signature_name: diary.client?.name ?? null,
    signature: () => asked.file(diary.submission?.signature),
    signature_name: diary.submission && work.nameOf(diary.submission.userId),
    submitted_at: diary.submission?.at ?? null,
    created_time: diary.createdAt,
    created_by: () => userOf(asked, diary.createdBy),
    timesheets: () => timesheets.map((timesheet) => asked.show.timesheet(timesheet)),
    material_transactions: () =>
      work.materialTransactions
        .where(({ siteDiaryId }) => siteDiaryId === diary.id)
        .map((item) => asked.show.materialTransaction(item)),
    notes: () =>
      diary.notes.map(({ id, description, attachment }) => ({
        id,
        description,
        attachment: asked.file(attachment),
      })),
    additional_questions: order.diaryQuestions && parseJson(order.diaryQuestions),
    additional_answers: diary.answers && parseJson(diary.answers),
  }
}
