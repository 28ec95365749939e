/*
 * Fills the pick lists of a `Work` from the tables below: activities, allowances, suppliers,
 * materials, leave types, assets and roles. Links between records come from remainders of their
 * positions, so each run gives the same mix of linked and unlinked records. Projects and users
 * must be there first, and within the function suppliers come before assets and assets before
 * roles, since each step reads the ids of the one before. Orders later find activities and roles
 * by the names written here.
 */
import type { Work } from '../Work'

/** Name, unit, external id; the first is what people start with. */
const ACTIVITIES: [string, string?, string?][] = [
  ['Concrete pour', 'm³', 'CON-100'],
  ['Formwork', 'm²', 'CON-110'],
  ['Steel fixing', 't', 'CON-120'],
  ['Excavation', 'm³', 'EAR-200'],
  ['Trench backfill', 'm³', 'EAR-210'],
  ['Pipe laying', 'm', 'DRA-300'],
  ['Kerb and gutter', 'm', 'PAV-400'],
  ['Asphalt laying', 't', 'PAV-410'],
  ['Survey set-out'],
  ['Traffic control'],
  ['Plant maintenance'],
  ['Toolbox talk'],
  ['Site clean-up'],
]

/** Name, make, model, year, registration, meter reading */
const ASSETS: [string, string, string, string, string | null, string][] = [
  ['Excavator 13 t', 'Hartmann', 'HX130', '2021', null, '4,120 h'],
  ['Excavator 5 t', 'Hartmann', 'HX50', '2019', null, '6,803 h'],
  ['Skid steer loader', 'Brolga', 'S70', '2020', null, '2,945 h'],
  ['Smooth drum roller', 'Vantara', 'VR12', '2018', null, '5,377 h'],
  ['Concrete pump truck', 'Osterman', 'CP36', '2022', '482 KLR', '61,240 km'],
  ['Tipper 10 m³', 'Osterman', 'T10', '2017', '119 XEM', '182,455 km'],
  ['Water cart', 'Osterman', 'W13', '2016', '730 TWB', '140,018 km'],
  ['Site ute 1', 'Marlin', 'Crew', '2023', '905 JQD', '22,610 km'],
  ['Site ute 2', 'Marlin', 'Crew', '2023', '906 JQD', '25,904 km'],
  ['Light tower', 'Brolga', 'LT4', '2021', null, '1,460 h'],
  ['Plate compactor', 'Vantara', 'PC90', '2022', null, '310 h'],
  ['Generator 60 kVA', 'Brolga', 'G60', '2020', null, '3,288 h'],
]

/** Name, and the assets that the role works with */
const ROLES: [string, RegExp?][] = [
  ['Concreter'],
  ['Pipe layer'],
  ['Labourer'],
  ['Traffic controller'],
  ['Surveyor'],
  ['Plant operator', /Excavator|loader|roller/],
  ['Truck driver', /truck|Tipper|cart/],
  ['Site supervisor'],
]

const ALLOWANCES = ['Meal allowance', 'Travel over 50 km', 'Night shift', 'Confined space', 'Wet weather']

/**
 * The number is the rate for one unit; the unit itself is only part of the name.
 */
const MATERIALS: [string, number][] = [
  ['Concrete N32 (m³)', 285],
  ['Crushed rock 20 mm (t)', 48],
  ['Bedding sand (t)', 39.5],
  ['Reinforcing mesh SL82 (sheet)', 112],
  ['PVC pipe 225 mm (6 m)', 146],
  ['Diesel (L)', 2.1],
  ['Geotextile (m²)', 1.85],
  ['Tip fee, clean fill (t)', 34],
]

const SUPPLIERS = ['Redgum Concrete', 'Halloran Quarries', 'Pipeline & Pits Supply', 'Westside Plant Hire']

/**
 * The code that is stored as the type, then the label that people see.
 */
const LEAVE_TYPES: [string, string][] = [
  ['ANNUAL_LEAVE', 'Annual leave'],
  ['SICK_LEAVE', 'Sick leave'],
  ['RDO', 'Rostered day off'],
  ['COMPASSIONATE_LEAVE', 'Compassionate leave'],
  ['LEAVE_WITHOUT_PAY', 'Leave without pay'],
]

/** The lists that pickers offer. */
export function makeLists(work: Work) {
  const projects = work.projects.all()
  // Each activity belongs to about a third of the projects, shifted by one place each time: the
  // first gets places 0, 3 and 6, the second 2 and 5, the third 1, 4 and 7. Missing units and
  // external ids become null through the defaults.
  ACTIVITIES.forEach(([name, unitOfMeasure = null, externalId = null], i) =>
    work.activities.add({
      name,
      sortOrder: i + 1,
      isPayable: true,
      isSystem: false,
      unitOfMeasure,
      externalId,
      projectIds: projects.filter((_, place) => (place + i) % 3 === 0).map(({ id }) => id),
    }),
  )
  // A sortOrder of 99 places these after the numbered activities above.
  const system = { isSystem: true, unitOfMeasure: null, externalId: null, projectIds: [], sortOrder: 99 }
  // The hours code knows a break by this exact name together with isSystem, so renaming it would
  // turn breaks into work.
  work.activities.add({ ...system, name: 'Break', isPayable: false })
  work.activities.add({ ...system, name: 'General work', isPayable: true })

  ALLOWANCES.forEach((name, i) => work.allowances.add({ name, sortOrder: i + 1 }))
  SUPPLIERS.forEach((name) => work.suppliers.add({ name }))
  MATERIALS.forEach(([name, rate]) => work.materials.add({ name, rate }))
  LEAVE_TYPES.forEach(([type, label]) => work.leaveTypes.add({ type, label }))

  const crew = work.users().map(({ userId }) => userId)
  // The last supplier stands for the hire company. The assertion holds because SUPPLIERS has just
  // been added.
  const hire = work.suppliers.all().at(-1)!
  // Assets 0, 3, 6 and 9 are hired; the others have no supplier. Serial numbers go up by 37, from
  // HX130-4000 to HX50-4037 and on.
  ASSETS.forEach(([name, make, model, year, registrationNumber, usage], i) =>
    work.assets.add({
      name,
      description: `${make} ${model}`,
      make,
      model,
      year,
      registrationNumber,
      serialNumber: `${model}-${4000 + i * 37}`,
      usage,
      picture: `demo/assets/${model}.png`,
      supplierIds: i % 3 === 0 ? [hire.id] : [],
      operatorIds: crew.filter((_, who) => (who + i) % 3 === 0),
    }),
  )
  // A role with a pattern asks for assets, one without asks for skills. The patterns are
  // case-sensitive and match asset names: the plant operator gets both excavators, the loader and
  // the roller. Crew members alternate, so even places take the 1st, 3rd and 5th role and odd
  // places the others.
  ROLES.forEach(([name, uses], i) =>
    work.roles.add({
      name,
      requires: uses ? 'ASSETS' : 'SKILLS',
      isSupervisor: name === 'Site supervisor',
      assetIds: uses ? work.assets.where((asset) => uses.test(asset.name)).map(({ id }) => id) : [],
      workerIds: crew.filter((_, who) => (who + i) % 2 === 0),
    }),
  )
}
