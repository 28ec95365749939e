import { reaction } from 'mobx'
import { onReturn } from '#/device/lifecycle'
import { onSessionEnd } from '#/util/sessionEnd'
import { OfflineStore } from './OfflineStore'
import { NoAnswer, Refused } from './queue/outcome'

/*
 * What could not be read is asked for again by itself: when the connection or the user comes back, as soon as anything else
 * gets through, and now and then. On a site nobody tells the device that its connection is worth nothing.
 */

/** Between two tries while nobody is answered. */
const SILENCE = 15_000
/** Between two tries at one question that fails while others are answered; doubled each time. */
const SPACING = 5_000
const LONGEST_SPACING = 180_000

let throughAt = -Infinity
let probedAt = -Infinity

const isLineAlive = () => performance.now() - throughAt < SILENCE

/**
 * While nobody is answered, one question after another finds out whether that is still so. The others wait for its answer:
 * all of them at once would only wear down a battery, or a server that is just coming back.
 */
export function mayProbe(): boolean {
  const now = performance.now()
  if (isLineAlive() || now - probedAt < SILENCE) return false
  probedAt = now
  return true
}

class MissingAnswer {
  /** How often it failed though others were answered. */
  private refusals = 0
  private triedAt = performance.now()
  private isAsking = false
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly ask: () => Promise<unknown>) {
    this.waitOn()
  }

  stop(): void {
    clearTimeout(this.timer)
    missing.delete(this)
    if (missing.size === 0) stopListening()
  }

  begin(): void {
    this.refusals = 0
    void this.tryAgain()
  }

  takeChance(): void {
    if (performance.now() - this.triedAt >= this.spacing) void this.tryAgain()
  }

  private get spacing(): number {
    return Math.min(SPACING * 2 ** this.refusals, LONGEST_SPACING)
  }

  private waitOn(): void {
    clearTimeout(this.timer)
    const goOn = () => (isLineAlive() || mayProbe() ? void this.tryAgain() : this.waitOn())
    this.timer = setTimeout(goOn, isLineAlive() ? this.spacing : SILENCE)
  }

  private async tryAgain(): Promise<void> {
    if (this.isAsking || !missing.has(this)) return
    if (OfflineStore.isOffline) return this.waitOn()
    this.isAsking = true
    const before = this.triedAt
    this.triedAt = performance.now()
    try {
      await this.ask()
      this.stop()
    } catch (error) {
      if (!(error instanceof NoAnswer)) return this.stop()
      if (throughAt > before) this.refusals++
      if (missing.has(this)) this.waitOn()
    } finally {
      this.isAsking = false
    }
  }
}

const missing = new Set<MissingAnswer>()
// Whoever signs in next asks for what they need.
onSessionEnd(() => missing.forEach((one) => one.stop()))

let stopListening: () => void = () => undefined

function listen(): void {
  const beginAll = () => missing.forEach((one) => one.begin())
  const stops = [
    reaction(
      () => OfflineStore.isOffline,
      (isOffline) => isOffline || beginAll(),
    ),
    onReturn(beginAll),
  ]
  stopListening = () => stops.forEach((stop) => stop())
}

/** For a question that had `NoAnswer`: asks it again at each chance for as long as that is so, and the session lasts. Gives what ends it. */
export function askAtNextChance(ask: () => Promise<unknown>): () => void {
  if (missing.size === 0) listen()
  const one = new MissingAnswer(ask)
  missing.add(one)
  return () => one.stop()
}

/**
 * For what the device needs whichever screen is open: a question that goes on by itself while it has `NoAnswer`, once however often it is
 * asked. Tells whether it was answered now.
 */
export function untilAnswered(ask: () => Promise<unknown>): () => Promise<boolean> {
  let stop: () => void = () => undefined
  return async () => {
    stop()
    try {
      await ask()
      return true
    } catch (error) {
      if (error instanceof NoAnswer) {
        stop()
        stop = askAtNextChance(ask)
      } else if (!(error instanceof Refused)) throw error
      console.warn('[gt]: The device goes on with what it has:', error)
      return false
    }
  }
}

const listeners = new Set<() => void>()

/** Told each time that the connection carries something. */
export function onThrough(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** A server has answered. */
export function noteThrough(): void {
  throughAt = performance.now()
  listeners.forEach((tell) => tell())
  missing.forEach((one) => one.takeChance())
}
