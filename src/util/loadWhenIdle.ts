type Load = () => Promise<unknown>

const waiting: Load[] = []
let isStarted = false
let isLoading = false

/** Code that will be needed some day, to be on the device before the connection goes. */
export function loadWhenIdle(load: Load): void {
  waiting.push(load)
  if (isStarted) void goOn()
}

/** Begins once the first screen stands; one piece at a time, whenever the page has nothing else to do. */
export function startIdleLoading(): void {
  isStarted = true
  void goOn()
}

async function goOn(): Promise<void> {
  if (isLoading) return
  isLoading = true
  for (let load = waiting.shift(); load; load = waiting.shift()) {
    await idle()
    try {
      await load()
    } catch {
      // Behind the others: it may be this piece alone that can't be had.
      waiting.push(load)
      await nextConnection()
    }
  }
  isLoading = false
}

const idle = () =>
  new Promise<unknown>((resolve) =>
    // Safari has no idle callbacks.
    'requestIdleCallback' in window
      ? requestIdleCallback(resolve, { timeout: 2000 })
      : setTimeout(resolve, 100),
  )

/** The next sign that it is back, or half a minute: not every device tells. */
export const nextConnection = () =>
  new Promise<unknown>((resolve) => {
    window.addEventListener('online', resolve, { once: true })
    setTimeout(resolve, 30_000)
  })
