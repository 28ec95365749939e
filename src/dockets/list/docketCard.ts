/*
 * Turns a submitted docket into the common parts of its card; the click, the actions and the
 * corner text are added by the list that shows it.
 */
import { makeFormattedDate } from '#/util/dates'
import { getDocketCardRows, type ShownDocket, type ShownTemplate } from './docketCardRows'

export interface SubmittedDocket extends ShownDocket {
  id: number
  docket_template: ShownTemplate & { title: string }
  created_by?: { full_name: string } | null
  created_time?: string | null
}

/** What a submitted docket is, and who has made it when. */
export function docketCard(docket: SubmittedDocket) {
  const { id, docket_template: template, created_by, created_time } = docket
  // A missing time or author drops out together with the dash, so a name alone reads without " -
  // ".
  const time = created_time && makeFormattedDate(created_time, 'timeZone').as('longStringDateTime')
  return {
    key: String(id),
    title: template.title,
    subheader: [created_by?.full_name, time].filter(Boolean).join(' - '),
    rows: getDocketCardRows(docket, template),
  }
}
