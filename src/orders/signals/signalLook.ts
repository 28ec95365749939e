import { alertCircle, calendarNumber, school } from 'ionicons/icons'
import type { AllocatedWorkerSignalsFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { formatMediumDate, formatTimeRange, isoDatePart } from '#/util/dates'

export type Signal = NonNullable<AllocatedWorkerSignalsFragment['signals']>[number]

/** Whose signal it is, where a worker and an asset are on the shift together. */
export type Side = 'worker' | 'asset' | null

interface SignalLook {
  icon: string
  color: 'primary' | 'warning' | 'danger'
  title: string
  lines: string[]
}

/** The day as it is written in the text, whatever the device's zone. */
const day = (iso: string | null | undefined) => (iso ? formatMediumDate(isoDatePart(iso)) : '')

const capitalised = (name: string) => name.charAt(0).toUpperCase() + name.slice(1)

/** "MissingSkillSignal" has its texts under "signals.missingSkill". */
const keyOf = (typeName: string) =>
  `signals.${typeName.charAt(0).toLowerCase()}${typeName.slice(1).replace('Signal', '')}`

const info = (color: SignalLook['color'], key: string): SignalLook => ({
  icon: alertCircle,
  color,
  title: t(`${key}.title`),
  lines: [t(`${key}.message`)],
})
const conflict = (title: string, ...lines: string[]): SignalLook => ({
  icon: calendarNumber,
  color: 'danger',
  title,
  lines,
})

/** How a signal is told; nothing for one that the app doesn't know. */
export function signalLook(signal: Signal, side: Side): SignalLook | null {
  const key = keyOf(signal.__typename)
  switch (signal.__typename) {
    case 'WorkerRoleWorkerSignal':
      return info('primary', 'signals.roleWorker')
    case 'AssetWorkerSignal':
      return info('primary', key)
    case 'NotAssetWorkerSignal':
      return info('warning', key)
    case 'OverlappingAllocationSignal': {
      const { shift, order } = signal
      return conflict(
        t(`${key}.${side ? `${side}Title` : 'title'}`),
        shift ? `${day(shift.startAt)} ${formatTimeRange(shift.startAt, shift.endAt)}` : '',
        t(`${key}.message`, order?.orderId ?? '', shift?.workerRole?.name ?? ''),
      )
    }
    case 'OverlappingLeaveRequestSignal': {
      const { type, startAt, endAt } = signal.leaveRequest ?? {}
      return conflict(type?.label ?? '', `${day(startAt)} - ${day(endAt)}`)
    }
    case 'UnavailabilitySignal':
      return conflict(t(`${key}.title`), (signal.days ?? []).map(capitalised).join(', '))
  }
  const qualification =
    'induction' in signal
      ? signal.induction
      : 'competency' in signal
        ? signal.competency
        : 'skill' in signal && signal.skill
  if (qualification === false) return null
  return {
    icon: school,
    color: 'induction' in signal ? 'warning' : 'danger',
    title: t(`${key}.title`),
    lines: [
      qualification?.name ?? '',
      ...('expiryAt' in signal ? [t('signals.expired.message', day(signal.expiryAt))] : []),
    ],
  }
}
