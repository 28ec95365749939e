import './appOnPlatform'

/** For tests that draw the app's pages beside a running platform: the rest of a page's own globals. */
for (const name of Object.getOwnPropertyNames(window))
  if (!(name in globalThis)) Object.assign(globalThis, { [name]: window[name as keyof typeof window] })
const { Event, CustomEvent } = window
Object.assign(globalThis, {
  Event,
  CustomEvent,
  requestAnimationFrame: setTimeout,
  cancelAnimationFrame: clearTimeout,
})
