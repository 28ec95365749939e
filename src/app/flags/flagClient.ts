import { makeAutoObservable } from 'mobx'

/** What the flag service matches its rules against. */
export interface FlagTargeting {
  tenantId: string
  userType: string
  username: string
  platform: string
  region: string
  /** Epoch seconds. */
  tenantAddedDate: number
}

export class FlagClient {
  private values: Readonly<Record<string, boolean>> = {}

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  value(name: string): boolean | undefined {
    return this.values[name]
  }

  async start(): Promise<void> {}

  target(_properties: Partial<FlagTargeting>): void {}
}

export const flagClient = new FlagClient()
