import type { SubmittedSiteDiary } from '#/data/queryapi/records'
import { nextMillisId } from '#/util/ids'
import type { Named } from './TimeBlock'

type SubmittedOrder = SubmittedSiteDiary['order']

/** The order of a diary, from the list of orders or from the diary that was handed in. */
export interface DiaryOrder extends Pick<SubmittedOrder, 'id' | 'description' | 'geolocation'> {
  location?: string | null
  project: SubmittedOrder['project']
  contacts: readonly (Omit<SubmittedOrder['contacts'][number], 'id'> & { id?: number })[]
}

/** A picture that the server has; `s3Path` names it when the diary is sent. */
export interface StoredPicture {
  name: string
  url?: string
  s3Path?: string
}

interface DiaryDocket {
  image: StoredPicture | null
  number: string | null
  date: string | null
}

/** Of what the server doesn't know yet: its own ids are numbers. */
export const localItemId = (): string => `_${nextMillisId().toString(36)}`

/** A record of the diary. */
export interface OfServer {
  /** By which its page is open. */
  id: string
  /** The server's own, where that is another one. */
  idThere?: string
}
export const idThere = ({ id, idThere: there = id }: OfServer): string => there

export interface DiaryMaterial extends OfServer {
  material: Named
  quantity: number
  rate: number | null
  workItemCode?: Named | null
  asset: Named | null
  supplier: Named | null
  comments: string | null
  docket: DiaryDocket | null
  /** No form shows them: they are sent back as they came. */
  otherDockets?: readonly DiaryDocket[]
  additionalQuestions?: { fields?: object[] } | null
  additionalAnswers?: object[] | null
}

export interface DiaryNote extends OfServer {
  description: string | null
  attachment: StoredPicture | null
}

/** The weather of one hour. */
export interface SiteDiaryWeatherReading {
  /** ISO */
  measuredAt: string
  coordinates: { latitude: number; longitude: number } | null
  location: string | null
  timezone: string | null
  description: string | null
  /** Degrees Celsius. */
  temperature: number
  /** Millimetres. */
  rain: number
  snow: number
}
