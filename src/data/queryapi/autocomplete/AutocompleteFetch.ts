/*
 * Turns a choice field's request into options. `get` lays the request over the instance's base
 * parameters, picks a search by the field's type and maps the rows it finds to labels and values.
 * A search that ends in null becomes an error, while `noAnswer` stands for choices that could not
 * be asked for and shows as an empty list. That list is recognised by identity, so it has to be
 * passed on as it is. Each instance remembers, from searches with an empty text, which types have
 * anything to choose.
 */
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import type { EntityId } from '../stores/entityTypes'
import { OfflineStore } from '#/offline/OfflineStore'
import { quietly } from '#/data/reading/quietly'
import { getDigitalDocketTemplateList } from '../reads/dockets'
import { getFormList } from '../reads/forms'
import { getMaterialList, getOrderTaskList } from '../reads/orders'
import { getLeaveTypeList, getMissingCompetencyList, getMissingInductionList } from '../reads/people'
import { findActivities, getTags } from '../reads/things'
import { searchAutocomplete } from './dropahead'
import { noAnswer, type Option } from './Option'
import { searchContacts, type ContactSearch } from './searchContacts'

/** What a choice field of a form asks with. */
export interface ChoiceRequest extends Omit<ContactSearch, 'fieldData'> {
  /** The field's type. */
  type: string
  /** The text typed so far; empty at first. */
  query: string
  /** The values of the fields that narrow this one. */
  fieldData?: Record<string, EntityId | null | undefined> | null
  child_type?: string
  /**
   * Read from the request itself, so an activity search is narrowed by this and not by a `project`
   * among the `fieldData`.
   */
  projectId?: EntityId
  [name: string]: unknown
}

/**
 * Null means that the list could not be had, and `fetchData` throws for it. An empty array is a
 * real answer.
 */
type Search = (
  request: ChoiceRequest,
  /** With the values of the narrowing fields over it. */
  merged: ChoiceRequest & { order?: EntityId },
) => Promise<Option[] | null>

/** Reads a list and makes choices of its rows. */
const choices =
  <Row>(
    read: (...given: Parameters<Search>) => Promise<Row[] | null>,
    toOption: (row: Row) => Option,
    withoutAnswer: Option[] | null = null,
  ): Search =>
  async (request, merged) => {
    // Only null rows fall back to `withoutAnswer`. An empty list maps to a new empty array, which
    // is not `noAnswer` and so counts as proof that there is nothing to choose.
    const options = (await read(request, merged))?.map(toOption) ?? withoutAnswer
    // The device's own lists come whole.
    return OfflineStore.isOffline && request.query ? (options?.filter(holds(request.query)) ?? null) : options
  }

const holds =
  (text: string) =>
  ({ label }: Option) =>
    label.toLowerCase().includes(text.toLowerCase())

const byName = ({ id, name }: { id: EntityId; name: string }): Option => ({ label: name, value: id })
const byTitle = ({ id, title }: { id: EntityId; title: string }): Option => ({ label: title, value: id })

/**
 * Workers and supervisors are asked for as users, so equal searches for them share one request and
 * one cached answer. Null becomes `noAnswer` here, so a failed search leaves the field empty
 * instead of throwing.
 */
const autocomplete = choices(
  (_, merged) => {
    const type = ['worker', 'supervisor'].includes(merged.type) ? 'user' : merged.type
    return searchAutocomplete({ ...merged, type })
  },
  ({ label, value }) => ({ label, value }),
  noAnswer,
)

const searches: Record<string, Search> = {
  material: choices(
    (_, { query }) => getMaterialList({ name: query }),
    ({ id, name, rate }) => ({
      label: name,
      value: id,
      ...(AppStore.settingIsTrue(PlatformSettingKey.showChargeableItemRate) && { description: `$${rate}` }),
    }),
  ),
  orderTask: choices(
    (_, { order, query }) => getOrderTaskList({ order_id: order, name: query }),
    ({ id, task }) => ({ label: task.name, value: id }),
  ),
  activity: choices(({ query, projectId }) => findActivities({ name: query, projectId }), byName, noAnswer),
  missingInduction: choices(({ query }) => getMissingInductionList({ name: query }), byName),
  missingCompetency: choices(({ query }) => getMissingCompetencyList({ name: query }), byName),
  leaveType: choices(
    ({ query }) => getLeaveTypeList({ name: query }),
    ({ id, label }) => ({ label, value: id }),
  ),
  // Goes round `choices` because `searchContacts` makes the options itself. It gets the unmerged
  // request, since it looks for the chosen records inside `fieldData`.
  contact: (request) => searchContacts(request),
  form: choices(({ query }) => getFormList({ title: query }), byTitle),
  digital_docket_template: choices(({ query }) => getDigitalDocketTemplateList({ title: query }), byTitle),
  tag: choices(({ child_type, query }) => getTags({ childType: child_type, name: query }), byName),
  ...Object.fromEntries(
    ['worker', 'supervisor', 'user', 'client', 'project', 'asset', 'supplier', 'task'].map((type) => [
      type,
      autocomplete,
    ]),
  ),
}

/** The choices of the forms engine's fields. A screen that shows a form makes one and hands it to the engine. */
export class AutocompleteFetch {
  /** Whether a type has anything to choose at all. */
  private readonly typeHasData = new Map<string, boolean>()

  constructor(
    /** Laid under every request. */
    readonly overrideParams?: Partial<ChoiceRequest>,
  ) {}

  get baseParams(): Partial<ChoiceRequest> {
    return this.overrideParams ?? {}
  }

  async get({ isAhead, ...params }: ChoiceRequest & { isAhead?: true }): Promise<Option[]> {
    // `isAhead` has been taken out by now; left in, it would become part of the key by which
    // `searchAutocomplete` shares equal requests.
    const fetch = () => this.fetchData(params as ChoiceRequest)
    return this.checkEmptyData(params as ChoiceRequest, await (isAhead ? quietly(fetch) : fetch()))
  }

  async fetchData(params: ChoiceRequest): Promise<Option[]> {
    const request = { ...this.baseParams, ...params }
    const { fieldData, ...rest } = request
    // The narrowing values move to the top level, where the searches read them: `{ type: 'task',
    // fieldData: { client: '301' } }` becomes `{ type: 'task', client: '301' }`. They win over
    // parameters of the same name, and a null `fieldData` adds nothing.
    const merged: ChoiceRequest = { ...rest, ...fieldData }
    const search = searches[merged.type]
    if (!search) throw new Error(`AutocompleteFetch: Invalid field type ${merged.type}.`)
    const options = await search(request, merged)
    if (!options) throw new Error(`The choices of "${merged.type}" could not be loaded`)
    return options
  }

  checkEmptyData({ type, query }: ChoiceRequest, options: Option[]): Option[] {
    // A text without hits says nothing about the type as a whole, and neither does `noAnswer`, so
    // both leave the earlier finding in place.
    if (query === '' && options !== noAnswer) this.typeHasData.set(type, options.length > 0)
    return options
  }

  /** True until a search without a text has found nothing. */
  hasData(type: string): boolean {
    return this.typeHasData.get(type) ?? true
  }
}
