import { Settings } from 'luxon'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { signalLook, type Side, type Signal } from './signalLook'

beforeEach(() => {
  Settings.defaultZone = 'America/Denver'
})
afterEach(() => {
  Settings.defaultZone = 'system'
})

const overlap = {
  __typename: 'OverlappingAllocationSignal',
  shift: {
    startAt: '2026-01-05T22:00:00+10:00',
    endAt: '2026-01-06T06:00:00+10:00',
    workerRole: { name: 'Labourer' },
  },
  order: { orderId: 4103 },
}
const overlapLines = 'Jan 5, 2026 10:00 PM - 6:00 AM / Order ID 4103 Labourer'
const expired = { expiryAt: '2026-01-05T00:00:00+10:00', induction: { name: 'Site rules' } }

test.each<[signal: object, side: Side, color: string, texts: string]>([
  [overlap, null, 'danger', `Existing allocation / ${overlapLines}`],
  [overlap, 'asset', 'danger', `Existing asset allocation / ${overlapLines}`],
  [
    {
      __typename: 'OverlappingLeaveRequestSignal',
      leaveRequest: {
        type: { label: 'Sick leave' },
        startAt: '2026-01-05T00:00:00Z',
        endAt: '2026-01-06T23:59:59Z',
      },
    },
    'worker',
    'danger',
    'Sick leave / Jan 5, 2026 - Jan 6, 2026',
  ],
  [
    { __typename: 'UnavailabilitySignal', days: ['monday', 'TUESDAY'] },
    null,
    'danger',
    'Unavailable days / Monday, TUESDAY',
  ],
  [
    { __typename: 'ExpiredClientInductionSignal', ...expired },
    null,
    'warning',
    'Expired induction - Client / Site rules / Expired on Jan 5, 2026',
  ],
  [
    { __typename: 'MissingProjectCompetencySignal', competency: { name: 'Heights' } },
    null,
    'danger',
    'Missing competency - Project / Heights',
  ],
  [{ __typename: 'MissingSkillSignal', skill: null }, null, 'danger', 'Missing required task skill / '],
  [
    { __typename: 'WorkerRoleWorkerSignal' },
    null,
    'primary',
    'Task worker / This worker is associated with the selected task',
  ],
])('%o on %s', (signal, side, color, texts) => {
  const look = signalLook(signal as Signal, side)!
  expect([look.color, [look.title, ...look.lines].join(' / ')]).toEqual([color, texts])
})

test('a signal of a later server is passed over', () => {
  expect(signalLook({ __typename: 'WeatherSignal' } as never, null)).toBeNull()
})
