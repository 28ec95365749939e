import type { Figure } from './figure'

/** `npm run bench` measures all of them, `npm run bench -- startUp` those it names. */
const groups: Record<string, () => Promise<{ measure: () => Promise<Figure[]> }>> = {
  startUp: () => import('./startUp'),
  cache: () => import('./cache'),
  replay: () => import('./replay'),
  tabs: () => import('./tabs'),
  devices: () => import('./devices'),
  picker: () => import('./picker'),
  list: () => import('./list'),
  form: () => import('./form'),
  dailyLog: () => import('./dailyLog'),
  week: () => import('./week'),
  rest: () => import('./rest'),
  sites: () => import('./sites'),
}

const named = process.argv.slice(2)
let over = false
for (const [name, load] of Object.entries(groups)) {
  if (named.length && !named.includes(name)) continue
  for (const { name, value, limit, unit = '' } of await (await load()).measure()) {
    const tooMuch = !(value <= limit)
    over ||= tooMuch
    console.log(
      `${name}: ${Number(value.toFixed(2))}${unit} (limit ${limit}${unit})${tooMuch ? ' OVER' : ''}`,
    )
  }
}
process.exit(over ? 1 : 0)
