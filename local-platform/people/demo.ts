import type { Account, Tenant, TenantUser } from './types'
import { currentDesign, orderBasedDesign, tenantSettings } from './settings'

const DAY_S = 24 * 60 * 60
const ALL_MODULES = ['appcontacts', 'apporders', 'appordercreate']

interface DemoPerson {
  first: string
  last: string
  /** What to know about them, printed at the start. Those without it have no account. */
  story?: string
  /** The tenants with the person's id in each. */
  worksIn: Record<string, number>
  supervises?: boolean
}

export const demoPeople: DemoPerson[] = [
  { first: 'Mia', last: 'Torres', story: 'works in one tenant', worksIn: { ridgeline: 11 } },
  {
    first: 'Sam',
    last: 'Okafor',
    story: 'supervises, in both regions and both designs',
    worksIn: { ridgeline: 12, harbour: 21, cedarwest: 31 },
    supervises: true,
  },
  { first: 'Noah', last: 'Webb', story: 'works in the same crew as Mia', worksIn: { ridgeline: 13 } },
  { first: 'Olive', last: 'Hart', story: 'works with the older screens', worksIn: { harbour: 22 } },
  { first: 'Ivan', last: 'Petrov', story: 'belongs to a tenant that is inactive', worksIn: { '3081': 41 } },
  { first: 'Grace', last: 'Lin', story: 'has to sign in with Google', worksIn: { northline: 51 } },
  { first: 'Theo', last: 'Martin', story: 'needs a second factor', worksIn: { summit: 61 } },
  { first: 'Ben', last: 'Kaya', worksIn: { ridgeline: 14, harbour: 23 } },
  { first: 'Lucy', last: 'Amari', worksIn: { ridgeline: 15, harbour: 24 } },
  { first: 'Pita', last: 'Faleolo', worksIn: { ridgeline: 16, cedarwest: 32 } },
  // Enough for lists that come in pages
  ...[
    'Aroha Ngata, Bao Tran, Callum Reid, Dana Kovac, Ewan Price, Farid Haddad, Gemma Stone, Hugo Lindqvist',
    'Isla Byrne, Jarrah Moore, Kofi Mensah, Leila Nasser, Marcus Bell, Nina Petrovic, Oscar Dunne, Priya Raman',
    'Quinn Taylor, Rosa Delgado, Stefan Wolf, Tessa Vance, Umar Sheikh, Vera Costa, Wes Harding, Yuki Sato',
  ]
    .flatMap((names) => names.split(', '))
    .map((name, i) => ({
      first: name.split(' ')[0],
      last: name.split(' ')[1],
      worksIn: { ridgeline: 101 + i, ...(i < 6 && { harbour: 201 + i }) },
    })),
]

/** Everyone's at the start. The platform listens on this machine only. */
export const demoPassword = process.env.DEMO_PASSWORD ?? 'groundtally'

export const loginName = ({ first }: Pick<DemoPerson, 'first'>) => first.toLowerCase()

export const whoCanSignIn = () =>
  demoPeople.flatMap((person) =>
    person.story
      ? { email: emailOf(person), name: `${person.first} ${person.last}`, story: person.story }
      : [],
  )

export function makeAccounts(): Account[] {
  return demoPeople
    .filter(({ story }) => story)
    .map((person, i) => ({
      id: `5d0c1f3a-7b52-4e0e-9a41-${String(i + 1).padStart(12, '0')}`,
      fullName: `${person.first} ${person.last}`,
      email: emailOf(person),
      password: demoPassword,
      preferredLanguages: [],
      twoFactorMethods: [],
    }))
}

export function makeTenants(): Tenant[] {
  const tenant = (id: string, name: string, more: Partial<Tenant> = {}): Tenant => ({
    id,
    name,
    region: 'aus',
    isActive: true,
    mfaRequired: false,
    codesItsWork: false,
    loginTypeEnforced: null,
    settings: { ...tenantSettings },
    flags: { ...currentDesign },
    ...more,
  })
  return [
    tenant('ridgeline', 'Ridgeline Civil'),
    tenant('harbour', 'Harbour & Sons', { codesItsWork: true, flags: { ...orderBasedDesign } }),
    tenant('cedarwest', 'Cedar West Contracting', { region: 'us' }),
    tenant('3081', 'Old Quarry', { isActive: false }),
    tenant('northline', 'Northline Rail', { loginTypeEnforced: 'GOOGLE' }),
    tenant('summit', 'Summit Steel', { mfaRequired: true }),
  ]
}

export function makeTenantUsers(accounts: Account[], tenants: Tenant[]): TenantUser[] {
  const addedAt = Math.floor(Date.now() / 1000) - 400 * DAY_S
  return demoPeople.flatMap((person) =>
    Object.entries(person.worksIn).map(([tenantId, userId]) => {
      if (!tenants.some(({ id }) => id === tenantId)) throw new Error(`No tenant ${tenantId}`)
      const supervises = Boolean(person.supervises)
      return {
        tenantId,
        userId,
        accountId: accounts.find(({ email }) => email === emailOf(person))?.id ?? null,
        username: loginName(person),
        firstName: person.first,
        lastName: person.last,
        email: emailOf(person),
        phone: `04${String(userId).padStart(2, '0')} 555 0${String(100 + userId).slice(-2)}`,
        isProjectSupervisor: supervises,
        isRoleSupervisor: supervises,
        isActive: true,
        addedAt,
        modules: supervises ? ALL_MODULES : ['appcontacts', 'apporders'],
        picture: `demo/people/${loginName(person)}.png`,
        personal: {
          employeeId: `E${1000 + userId}`,
          dateOfBirth: `19${70 + (userId % 30)}-04-12`,
          usi: null,
          street: `${userId} Wharf Street`,
          suburb: 'Brisbane City',
          state: 'QLD',
          postcode: '4000',
          emergencyName: 'Alex Doyle',
          emergencyPhone: '0455 555 010',
        },
      }
    }),
  )
}

const emailOf = (person: DemoPerson) => `${loginName(person)}@example.com`
