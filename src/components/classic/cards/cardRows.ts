/*
 * Builds the label, icon and text of common rows from a record or from getters. Values arrive as
 * functions so that a read that throws is caught here, and not while the caller puts its rows
 * together.
 */
import { openExternal } from '#/device/browser'
import { timeRangeText } from '#/util/formattedDate'
import { tryOrDefault } from '#/util/tryOrDefault'
import type { IconName } from '../iconPictures'
import type { CardRow } from './CardItem'

/*
 * The rows that many cards share. Records come with holes: a text that can't be read is empty, and its row is
 * left out.
 */

type Get<Value> = () => Value
/**
 * A throw, null and undefined all end as ''.
 */
const textOf = (get: Get<string | null | undefined>) => tryOrDefault(get, null) ?? ''

export interface ForClient {
  client?: { name: string } | null
  project?: { name: string } | null
}

/**
 * Client A with project B gives 'A / B'; without a client the text stays undefined, even if there
 * is a project.
 */
export function makeClientRow(order: ForClient | null | undefined): CardRow {
  const client = order?.client?.name
  const project = order?.project?.name
  return {
    label: project ? 'ClientAndProject' : 'Client',
    text: client && project ? `${client} / ${project}` : client,
    icon: 'client',
  }
}

export function makePhoneRow(
  getNumber: Get<string | null | undefined>,
  label: string,
  icon: IconName,
): CardRow {
  // Read once, so the text shown and the number dialled are the same.
  const number = textOf(getNumber)
  return { label, icon, text: number, onTextClick: () => openExternal(`tel:${number}`) }
}

export function makeEmailRow(getAddress: Get<string | null | undefined>): CardRow {
  const address = textOf(getAddress)
  return {
    label: 'Email',
    icon: 'email',
    text: address,
    onTextClick: () => openExternal(`mailto:${address}`),
  }
}

/** Nothing when a time can't be read. */
export function makeTimeRangeRow(
  getStart: Get<string>,
  getEnd: Get<string>,
  label: string,
  icon: IconName = 'date',
): CardRow | null {
  const text = tryOrDefault(() => timeRangeText({ start_time: getStart(), end_time: getEnd() }))
  return text ? { label, icon, text } : null
}
