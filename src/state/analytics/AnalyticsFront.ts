import { OfflineStore } from '#/offline/OfflineStore'
import type { SessionUser } from '../stores/SessionUser'
import { onSessionEnd } from '#/util/sessionEnd'
import { queueOfflineEvent, takeOfflineEvents } from './offlineEventQueue'
import { QuorvaneAnalytics, type EventProperties } from './QuorvaneAnalytics'

export type Modules = readonly (string | number)[] | undefined

/** The page's one client; a page that brings its own keeps it. */
const slot = globalThis as { quorvaneAnalytics?: QuorvaneAnalytics }
slot.quorvaneAnalytics ??= new QuorvaneAnalytics({ environment: 'production', origin: 'groundtally' })
const client = () => slot.quorvaneAnalytics!

/** What the app's two analytics services share; they differ in when they count as connected. */
export class AnalyticsFront {
  constructor(private readonly isConnected: () => boolean) {}

  protected identify(user: SessionUser, modules: Modules, appVersion: string, more?: EventProperties): void {
    const [firstName = '', lastName = ''] = (user.fullName ?? '').split(' ')
    client().identify({
      clientId: user.tenant_id,
      userId: user.user_id,
      firstName,
      lastName,
      email: user.email,
      userType: 'groundtally',
      username: user.username,
      modules,
      appVersion,
      company: { id: user.tenant_id, plan: 'full', name: user.tenant_id },
      ...more,
    })
  }

  protected send(name: string, properties?: EventProperties): void {
    if (this.isConnected()) client().track(name, properties)
    else queueOfflineEvent({ name, payload: properties })
  }
}

/** Sends what was done without a connection, each event with its own time. */
export async function sendOfflineEvents(): Promise<void> {
  if (!client().identified || !OfflineStore.isConnectedToInternet) return
  for (const { name, payload, eventFiredAt } of await takeOfflineEvents()) {
    client().track(name, payload, { timestamp: eventFiredAt })
  }
}

onSessionEnd(() => client().reset())
