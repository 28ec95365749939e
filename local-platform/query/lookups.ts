import { Refusal } from '../http'
import { isBreak } from '../world/hours'
import { instant } from '../world/times'
import type { Asked } from './asked'
import type { Arguments, Fields } from './execute'
import { bundles } from './translations'

const PAGE = 25
const ALL_ROWS = -69

interface Choice {
  id: number
  name: string
  clientId?: number | null
  totals?: Fields
}

const choices: Record<string, (asked: Asked) => Choice[]> = {
  user: ({ work }) => work.users().map(({ userId }) => ({ id: userId, name: work.nameOf(userId) })),
  client: ({ work }) =>
    work.clients.all().map(({ id, name }) => ({
      id,
      name,
      totals: { total_projects: work.projects.where(({ clientId }) => clientId === id).length },
    })),
  project: ({ work }) => work.projects.all(),
  asset: ({ work }) => work.assets.all(),
  supplier: ({ work }) => work.suppliers.all(),
  activity: ({ work }) => work.activities.where(({ id }) => !isBreak(work, { activityId: id, startAt: '' })),
  task: ({ work }) =>
    work.roles.all().map(({ id, name, requires, assetIds }) => ({
      id,
      name,
      totals: { total_assets: assetIds.length, require_asset: requires === 'ASSETS' },
    })),
}

/** Root fields that are no lists of records with conditions. */
export const lookups: Record<string, (asked: Asked, args: Arguments) => unknown> = {
  Autocomplete: (asked, { type, query, client_id: client, limit = PAGE }) => {
    const all = choices[String(type)]
    if (!all) throw new Refusal(400, `There is no autocomplete type "${String(type)}"`)
    const found = all(asked)
      .filter(({ name }) => includes(name, query))
      .filter(({ clientId }) => !client || clientId === undefined || clientId === Number(client))
      .sort((a, b) => a.name.localeCompare(b.name))
    return found.slice(0, limit === ALL_ROWS ? undefined : Number(limit)).map(({ id, name, totals }) => ({
      label: name,
      value: String(id),
      total_projects: 0,
      total_tasks: asked.work.roles.all().length,
      total_assets: 0,
      require_asset: false,
      ...totals,
    }))
  },

  /** Without a client or project there is nobody to offer. */
  AutocompleteContacts: ({ work }, { query, project_id, client_id, has_email }) => {
    const among = (ids: unknown, id: number | null) =>
      [ids]
        .flat()
        .map(Number)
        .includes(id ?? 0)
    return work.orders
      .where((order) => among(client_id, order.clientId) || among(project_id, order.projectId))
      .flatMap(({ contacts }) => contacts)
      .map(({ id, firstName, lastName, email }) => ({
        label: `${firstName} ${lastName}`,
        value: String(id),
        email,
        type: 'client',
      }))
      .filter(({ label, email }) => includes(label, query) && (!has_email || email))
  },

  OverlappingActivities: (asked, { input }) => {
    const { datetime_ranges: ranges, user_ids: users } = Object(input) as {
      datetime_ranges?: { start_datetime: string; end_datetime: string; user_id?: number }[]
      user_ids?: number[]
    }
    return (ranges ?? []).flatMap(({ start_datetime: start, end_datetime: end, user_id: user }) =>
      overlapping(asked, user ? [user] : (users ?? []), asked.time(start), asked.time(end)),
    )
  },

  Translations: (_, { language }) => {
    const translations = Object.entries(bundles).find(([name]) => name === language)?.[1]
    if (!translations) throw new Refusal(400, `There is no language "${String(language)}"`)
    return { translations }
  },
  SystemMessages: ({ platform }) => platform.systemMessages,
  BIM360Document(_, { document_urn: urn }) {
    const path = /^\/project\/([^/:]+)\/folder\/:folder_id\/item\/([^/:]+)\/version\/:saved_version_number$/
    const [, , item] = path.exec(String(urn)) ?? []
    if (!item) throw new Refusal(400, 'This is not the path of a document')
    return { latestVersion: `urn:adsk.wipprod:fs.file:vf.${item}?version=2` }
  },
}

/** Work of these people that shares time with a range, besides that of one timesheet. */
export function overlapping(
  { work }: Asked,
  users: unknown[],
  startAt: string,
  endAt: string,
  except?: number,
): Fields[] {
  const ids = users.map(Number)
  return work.timesheets
    .where(({ id, userId }) => id !== except && ids.includes(userId))
    .flatMap(({ id, userId, entries }) =>
      entries
        .filter((entry) => entry.startAt && entry.endAt && !isBreak(work, entry))
        .filter(
          (entry) => instant(entry.startAt!) < instant(endAt) && instant(startAt) < instant(entry.endAt!),
        )
        .map((entry) => ({
          id: entry.id,
          activity_id: entry.activityId,
          start_datetime: entry.startAt,
          end_datetime: entry.endAt,
          timesheet: { id },
          user: { id: userId },
        })),
    )
}

const includes = (name: string, text: unknown) =>
  name.toLowerCase().includes(
    String(text ?? '')
      .trim()
      .toLowerCase(),
  )
