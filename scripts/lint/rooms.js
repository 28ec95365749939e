import { relative, resolve, sep } from 'node:path'

/** The rooms of `src/`, from the roof to the ground: each takes from those below it, never from one above. */
const rooms = [
  // Only tests stand above these two.
  'testing',
  'local-platform',

  'app',

  // The screens.
  'home',
  'dailylog',
  'myitems',
  'profile',
  'orders',
  'sitediary-orders',
  'sitediary',
  'allocations',
  'chargeable-items',
  'timesheets',
  'dockets',
  'forms',
  'order-messages',

  // What they stand on.
  'auth',
  'forms-engine',
  'components',
  'data',
  'state',
  'foundation',
  'offline',
  'device',
  'util',
]

const project = resolve(import.meta.dirname, '../..')

function roomOf(path) {
  const [first, second] = relative(project, path).split(sep)
  return first === 'src' ? second : first
}

function whyNot(room, imported) {
  if (!rooms.includes(room)) return `"${room}" has no place in the order of the rooms yet`
  const place = rooms.indexOf(imported)
  if (place >= 0 && place < rooms.indexOf(room))
    return `"${room}" stands below "${imported}" and takes nothing from there`
}

/** For the linter. */
export const order = {
  create(context) {
    const check = (node) => {
      const from = node.source?.value
      if (typeof from !== 'string' || !/^[#.]/.test(from)) return
      const path = from.startsWith('#')
        ? resolve(project, 'src', from.slice(2))
        : resolve(context.filename, '..', from)
      const reason = whyNot(roomOf(context.filename), roomOf(path))
      if (reason) context.report({ node: node.source, message: `${reason}: see scripts/lint/rooms.js.` })
    }
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
    }
  },
}

export default { meta: { name: 'rooms' }, rules: { order } }
