/*
 * Makes one order for each project, matched by position with the table of demo orders, and then
 * the roles that the order needs. Days are offsets from today, so the orders always lie around the
 * moment when the data is made. Activities, roles and forms are found by name, which ties this
 * table to the lists and forms made earlier. The first order gets extras that the others lack: a
 * comment, a second location and diary questions.
 */
import { stamp } from '../times'
import type { Order, OrderStatus, Project } from '../types'
import type { Work } from '../Work'
import { diaryQuestions } from './forms'
import { near } from './sites'

interface DemoOrder {
  /**
   * Also used in lower case in the description of each role.
   */
  name: string
  status: OrderStatus
  /** First and last day, from today */
  days: [number, number]
  /**
   * Names that must exist among the roles already added; an unknown one makes the lookup fail.
   */
  roles: string[]
  /** Activities with what they shall come to */
  budgets: Record<string, number | null>
  /**
   * What the order as a whole shall produce; without it the order's output is null.
   */
  output?: [description: string, unit: string, amount: number]
}

/** One for each project, in their order; the first two are busy today. */
const ORDERS: DemoOrder[] = [
  {
    name: 'Bridge deck, span 2',
    status: 'IN_PROGRESS',
    days: [-12, 18],
    roles: ['Concreter', 'Plant operator', 'Traffic controller'],
    budgets: { 'Concrete pour': 180, Formwork: 420, 'Steel fixing': 26, 'Site clean-up': null },
    output: ['Deck concrete', 'm³', 180],
  },
  {
    name: 'Trunk main, chainage 1200 to 1650',
    status: 'IN_PROGRESS',
    days: [-20, 25],
    roles: ['Pipe layer', 'Plant operator', 'Site supervisor'],
    budgets: { 'Pipe laying': 450, Excavation: 900, 'Trench backfill': 760 },
    output: ['DN450 main', 'm', 450],
  },
  {
    name: 'Hardstand pavement',
    status: 'NEW',
    days: [-1, 12],
    roles: ['Labourer', 'Truck driver'],
    budgets: { 'Asphalt laying': 640, 'Kerb and gutter': 210 },
  },
  {
    name: 'Shoulder widening, night works',
    status: 'PENDING',
    days: [0, 9],
    roles: ['Traffic controller', 'Labourer'],
    budgets: { 'Traffic control': null, 'Asphalt laying': 320 },
  },
  {
    name: 'Stormwater, lots 401 to 428',
    status: 'CONFIRMED',
    days: [-6, 30],
    roles: ['Pipe layer', 'Labourer'],
    budgets: { 'Pipe laying': 610, 'Trench backfill': 500 },
  },
  {
    name: 'Bulk earthworks',
    status: 'IN_PROGRESS',
    days: [-30, 100],
    roles: ['Plant operator', 'Surveyor'],
    budgets: { Excavation: 12400, 'Survey set-out': null },
    output: ['Cut to fill', 'm³', 12400],
  },
  {
    name: 'Car park slab',
    status: 'COMPLETED',
    days: [-40, -9],
    roles: ['Concreter'],
    budgets: { 'Concrete pour': 95 },
  },
  {
    name: 'Services trench',
    status: 'QUOTE',
    days: [10, 20],
    roles: ['Pipe layer'],
    budgets: { Excavation: 140 },
  },
]

/** One to three for each order, and nobody has two. */
const CONTACTS: [string, string][] = [
  ['Harriet', 'Voss'],
  ['Dominic', 'Reyes'],
  ['Anneke', 'Bright'],
  ['Tom', 'Okafor'],
  ['Lucia', 'Marino'],
  ['Grace', 'Whitlam'],
  ['Hamish', 'Doyle'],
  ['Mei', 'Tanaka'],
  ['Peter', 'Lindqvist'],
  ['Rosa', 'Delgado'],
  ['Callum', 'Frost'],
  ['Ines', 'Moreau'],
  ['Jack', 'Tindall'],
  ['Priya', 'Nair'],
  ['Owen', 'Castle'],
  ['Sofia', 'Lund'],
]

/**
 * There must be at least as many entries in ORDERS as projects. With fewer projects the last
 * entries stay unused.
 */
export const makeOrders = (work: Work, projects: Project[]): Order[] =>
  projects.map((project, i) => makeOrder(work, project, ORDERS[i], i))

/**
 * How many contacts the orders before this one take. Orders have 1, 2 and 3 contacts in turn, so
 * three orders use 6. For order 4 this gives 6 + 1 = 7 and for order 5 it gives 6 + 3 = 9, so
 * order 4 takes the contacts at 7 and 8.
 */
const contactsBefore = (i: number) => Math.floor(i / 3) * 6 + [0, 1, 3][i % 3]

function makeOrder(work: Work, project: Project, demo: DemoOrder, i: number): Order {
  // Midnight, so that the hours added below are times of day: an offset of -12 with 7 hours means
  // 07:00 twelve days ago.
  const today = work.now().startOf('day')
  // The assertion relies on `makeSites`, which gives each project its coordinates.
  const at = project.coordinates!
  // The end of one slice is the start of the next, so no contact is shared between orders. A third
  // contact exists only where i % 3 is 2.
  const contacts = CONTACTS.slice(contactsBefore(i), contactsBefore(i + 1)).map(
    ([firstName, lastName], who) => ({
      id: work.newId(),
      firstName,
      lastName,
      officePhone: `07 5550 1${i}${who}0`,
      mobilePhone: `0491 570 1${i}${who}`,
      // One without an address: not everyone can get the diary by e-mail.
      email: who === 2 ? null : `${firstName}.${lastName}@example.org`.toLowerCase(),
    }),
  )
  // Job numbers go up by 7 and purchase orders by 13, so they differ between orders: J-2380 with
  // PO 55120, then J-2387 with PO 55133. A budget of null is kept as it is and means an activity
  // without a target amount.
  const order = work.orders.add({
    name: demo.name,
    status: demo.status,
    startAt: stamp(today.plus({ days: demo.days[0], hours: 7 })),
    endAt: stamp(today.plus({ days: demo.days[1], hours: 15, minutes: 30 })),
    clientId: project.clientId,
    projectId: project.id,
    externalJobNumber: `J-${2380 + i * 7}`,
    poNumber: `PO ${55120 + i * 13}`,
    comments: i === 0 ? 'Enter by gate B. The eastern footpath stays open to the public.' : null,
    locationOne: { location: project.address, coordinates: near(at, 0.0004, 0.0003) },
    locationTwo: i === 0 ? { location: 'Laydown area, gate B', coordinates: near(at, -0.001, 0.002) } : null,
    contacts,
    attachments: ['Drawings.pdf', 'Site plan.png'].map((name) => ({
      id: work.newId(),
      name,
      size: 48_200,
      file: `demo/orders/${name}`,
      addedAt: stamp(today.minus({ days: 3 })),
    })),
    activities: Object.entries(demo.budgets).map(([name, budget]) => ({
      activityId: work.activities.find((activity) => activity.name === name)!.id,
      budget,
    })),
    output: demo.output
      ? {
          id: work.newId(),
          description: demo.output[0],
          unit: demo.output[1],
          expectedAmount: demo.output[2],
        }
      : null,
    diaryQuestions: i === 0 ? diaryQuestions : null,
  })
  // Found by title, so a renamed form would drop out here without an error.
  const formIds = work.forms
    .where(({ title }) => ['Daily prestart', 'Toolbox talk', 'Site photos'].includes(title))
    .map(({ id }) => id)
  // Roles are records of their own that point to the order by id, so the order has to be added
  // first. Their times repeat the 07:00 and 15:30 of the order.
  for (const name of demo.roles)
    work.orderRoles.add({
      orderId: order.id,
      roleId: work.roles.find((role) => role.name === name)!.id,
      description: `${name}, ${demo.name.toLowerCase()}`,
      startTime: '07:00',
      endTime: '15:30',
      formIds,
    })
  return order
}
