import { DateTime, FixedOffsetZone } from 'luxon'
import type { Caller } from '../caller'
import { Refusal, type Call } from '../http'
import type { TenantUser } from '../people'
import type { Platform } from '../platform'
import { supervises } from '../world/orders'
import { received } from '../world/times'
import type { Order, Work } from '../world'
import { viewsFor, type Views } from './views'
import { olderRecords, type OlderRecords } from './olderRecords'

/** What every record and write of the older APIs needs besides its own values: who asks, and where. */
export class Asked {
  readonly work: Work
  readonly older: OlderRecords
  readonly show: Views = viewsFor(this)
  /** The asking device's: date-times without an offset are meant there. */
  readonly zone: string

  constructor(
    readonly platform: Platform,
    readonly caller: Caller,
    { headers }: Pick<Call, 'headers'>,
  ) {
    this.work = platform.world.of(caller.tenantId)
    this.older = olderRecords(this.work)
    const offset = Number(headers['timezone-offset'] ?? 0)
    if (!Number.isInteger(offset) || Math.abs(offset) > 900)
      throw new Refusal(400, 'Timezone-Offset is not a number of minutes')
    this.zone = FixedOffsetZone.instance(-offset).name
  }

  get user(): TenantUser {
    return this.caller.user
  }

  /** With an offset, the device's when it told none. */
  time(text: string): string {
    return received(text, this.zone)
  }

  now(): string {
    return this.time(DateTime.now().setZone(this.zone).toFormat("yyyy-MM-dd'T'HH:mm:ss"))
  }

  supervises(order: Order | undefined): boolean {
    return order ? supervises(this.work, this.user, order) : this.user.isProjectSupervisor
  }

  /** Pictures inside the data themselves are their own address. */
  file(path: string | null | undefined): string | null {
    return path ? (path.startsWith('data:') ? path : this.platform.storage.address(path)) : null
  }

  /** The path of a stored file, which may come back as the address at which it was read. */
  storedFile(sent: unknown): string | null {
    if (sent == null || sent === '') return null
    const { storage } = this.platform
    const path = storage.pathOf(String(sent))
    const isOwn = path.startsWith(`${this.caller.tenantId}/`) || path.startsWith('demo/')
    if (!isOwn || !storage.has(path)) throw new Refusal(400, `There is no uploaded file "${path}"`)
    return path
  }

  upload(folder: string, filename: unknown) {
    if (typeof filename !== 'string' || !filename) throw new Refusal(400, 'A file name is expected')
    return this.platform.storage.upload(`${this.caller.tenantId}/${folder}`, filename)
  }

  mail(to: unknown, subject: string, body: string) {
    const addresses = (Array.isArray(to) ? to : String(to ?? '').split(','))
      .map((address) => String(address).trim())
      .filter(Boolean)
    if (addresses.length) this.platform.outbox.push({ to: addresses, subject, body })
    return addresses.length > 0
  }
}
