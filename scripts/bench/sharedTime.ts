import type { RunningPlatform } from '../../local-platform'
import type { DevicesBench } from './devicesPage'
import type { Device } from './inPage'

declare const bench: DevicesBench

/** As long as a device takes at most to look again at what it has sent, and some more. */
const LOOK = 5000

/** The same time at the servers and on all pages, but for those whose clocks are set wrong. */
export class SharedTime {
  private ahead = 0
  constructor(
    private readonly platform: RunningPlatform,
    private readonly pages: readonly Device[],
    begin: number,
  ) {
    this.set(begin - Date.now())
  }

  now = () => Date.now() + this.ahead

  private set(ahead: number) {
    this.ahead = ahead
    this.platform.clock = this.now
  }

  /** The devices stay awake until what they have sent is settled. */
  async pass(milliseconds: number) {
    const { timesheets } = this.platform.world.of('ridgeline')
    let left = milliseconds
    for (let calm = 0; calm < 4 && left > LOOK; left -= LOOK) {
      const before = JSON.stringify(timesheets.all())
      await this.skip(LOOK)
      calm = JSON.stringify(timesheets.all()) === before ? calm + 1 : 0
    }
    await this.skip(left)
  }

  private async skip(milliseconds: number) {
    const later = this.ahead + milliseconds
    // An answer of this moment would tell the time of neither side of it.
    this.platform.clock = () => NaN
    await Promise.all(this.pages.map(({ page }) => page.clock.fastForward(milliseconds)))
    this.set(later)
    for (const { page } of this.pages) {
      await page.waitForTimeout(50)
      await page.waitForFunction(() => !bench.isSending())
    }
  }

  /** By how much a page is wrong from now on. */
  setClock = ({ page }: Device, wrong: number) => page.clock.setSystemTime(this.now() + wrong)
}
