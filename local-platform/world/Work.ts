/*
 * Keeps one tenant's records in memory, in tables that share a single undo log, so that a change
 * across several of them can be taken back as a whole. Look-ups of users are narrowed to this
 * tenant, and times are read in the tenant's zone. Ids of records come from their tables, while
 * parts inside a record draw on a counter of their own.
 */
import { DateTime } from 'luxon'
import { Refusal } from '../http'
import { fullName, type People, type TenantUser } from '../people'
import { Table, UndoLog } from './Table'
import type * as records from './types'

/** All work of one tenant: its tables, and the look-ups that several rules need. The rules stand beside this file. */
export class Work {
  /**
   * Must stand above the tables: fields are set up in order, and each table is given this log as
   * it is made.
   */
  private readonly undo = new UndoLog()
  /**
   * Undoing does not wind this back, so a refused change leaves a gap rather than an id used
   * twice.
   */
  private lastId = 900_000

  constructor(
    readonly people: People,
    readonly tenantId: string,
    /** Where the tenant's sites lie */
    readonly timeZone: string,
  ) {}

  /**
   * A new table needs a first id well away from the others: allocations have room for 6000 rows,
   * 40001 to 46000, before shift requests begin.
   */
  readonly clients = this.table<records.Client>('client', 301)
  readonly projects = this.table<records.Project>('project', 501)
  readonly sites = this.table<records.Site>('site', 701)
  readonly activities = this.table<records.Activity>('activity', 101)
  readonly allowances = this.table<records.Allowance>('allowance', 151)
  readonly assets = this.table<records.Asset>('asset', 201)
  readonly roles = this.table<records.Role>('worker role', 251)
  readonly suppliers = this.table<records.Supplier>('supplier', 351)
  readonly materials = this.table<records.Material>('material', 401)
  readonly qualifications = this.table<records.Qualification>('qualification', 451)
  readonly heldQualifications = this.table<records.HeldQualification>('held qualification', 1501)
  readonly availability = this.table<records.Availability>('availability', 1701)
  readonly leaveTypes = this.table<records.LeaveType>('leave type', 471)
  readonly leaveRequests = this.table<records.LeaveRequest>('leave request', 1801)
  readonly orders = this.table<records.Order>('order', 4101)
  readonly orderRoles = this.table<records.OrderRole>('order role', 5101)
  readonly shifts = this.table<records.Shift>('shift', 20001)
  readonly allocations = this.table<records.Allocation>('allocation', 40001)
  readonly shiftRequests = this.table<records.ShiftRequest>('shift request', 46001)
  readonly messages = this.table<records.OrderMessage>('message', 48001)
  readonly forms = this.table<records.Form>('form', 601)
  readonly formResults = this.table<records.FormResult>('form result', 60001)
  readonly docketTemplates = this.table<records.DocketTemplate>('docket template', 651)
  readonly digitalDockets = this.table<records.DigitalDocket>('docket', 66001)
  readonly capturedDockets = this.table<records.CapturedDocket>('docket', 68001)
  readonly timesheets = this.table<records.Timesheet>('timesheet', 70001)
  readonly diaries = this.table<records.SiteDiary>('site diary', 80001)
  readonly materialTransactions = this.table<records.MaterialTransaction>('chargeable item', 86001)

  /** Does all of it, or nothing when a part is refused. */
  together<T>(change: () => T): T {
    // A call inside another joins it, and a refusal that reaches the outermost call undoes
    // everything since that one began. The change must be synchronous, because writes after an
    // `await` are no longer noted.
    return this.undo.together(change)
  }

  /** For what lives inside a record: entries, notes, pictures. */
  newId(): number {
    return ++this.lastId
  }

  now(): DateTime {
    return DateTime.now().setZone(this.timeZone)
  }

  /** To the millisecond: what was written first must stay first. */
  stamp(): string {
    // Carries the zone's offset at the end, as in T07:30:00.125+10:00.
    return this.now().toFormat("yyyy-MM-dd'T'HH:mm:ss.SSSZZ")
  }

  today(): string {
    return this.now().toISODate()!
  }

  users(): TenantUser[] {
    return this.people.usersOfTenant(this.tenantId)
  }

  user(id: number | null): TenantUser | undefined {
    return id === null ? undefined : this.people.user(this.tenantId, id)
  }

  /**
   * Someone inactive is refused just like someone unknown, while `user` and `nameOf` do not look
   * at `isActive`.
   */
  needUser(id: number): TenantUser {
    const user = this.user(id)
    if (!user?.isActive) throw new Refusal(404, `There is no worker ${id}`)
    return user
  }

  nameOf(userId: number): string {
    const user = this.user(userId)
    return user ? fullName(user) : ''
  }

  /**
   * Both ids must match, null included: a place with a client but no project does not find the
   * site of one of that client's projects.
   */
  siteOf(place: { clientId: number | null; projectId: number | null }): records.Site | undefined {
    return this.sites.find(
      ({ clientId, projectId }) => clientId === place.clientId && projectId === place.projectId,
    )
  }

  setting(name: string): string | undefined {
    return this.people.tenant(this.tenantId)?.settings[name]
  }

  private table<Row extends { id: number }>(what: string, firstId: number) {
    return new Table<Row>(what, firstId, this.undo)
  }
}
