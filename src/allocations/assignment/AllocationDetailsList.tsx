import { IonList } from '@ionic/react'
import type { ReactNode } from 'react'
import { ItemField, type ItemFieldProps } from '#/components/kit/ItemField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { SupervisorIcon } from '#/components/kit/SupervisorIcon'
import { t } from '#/foundation/texts/translator'
import { openDirections } from '#/state/media'
import { formatFullDate, formatTimeRange } from '#/util/dates'
import './assignment.css'

type Text = string | null | undefined

export interface NamedLocation {
  description: Text
  coordinates?: { latitude: number; longitude: number } | null
}

export interface AllocationDetailsListProps {
  /** That of the start without it. */
  date?: Text
  startAt: Text
  endAt: Text
  siteName?: Text
  orderId?: number | null
  orderName?: Text
  projectName?: Text
  clientName?: Text
  roleName?: Text
  shiftDescription?: Text
  externalJobNumber?: Text
  poNumber?: Text
  comments?: Text
  locationOne?: NamedLocation | null
  locationTwo?: NamedLocation | null
  isSupervisor?: boolean
}

interface Row extends ItemFieldProps {
  label: string
  children?: ReactNode
}

/** When, where and as what somebody works. What is not known has no row. */
export function AllocationDetailsList(props: AllocationDetailsListProps) {
  const { startAt, endAt, siteName, orderId, projectName, clientName } = props
  const date = props.date || startAt
  const location = (label: string, place: NamedLocation | null | undefined): Row => ({
    label,
    value: place?.description,
    children: place?.coordinates && <Directions {...place.coordinates} />,
  })
  const rows: Row[] = [
    { label: t('Date'), value: date && formatFullDate(date) },
    {
      label: t('Task'),
      value: props.roleName,
      start: props.isSupervisor && <SupervisorIcon />,
      children: props.shiftDescription && <div className="caption">{props.shiftDescription}</div>,
    },
    { label: t('Shift'), value: startAt && endAt && formatTimeRange(startAt, endAt) },
    location(t('Location 1'), props.locationOne),
    location(t('Location 2'), props.locationTwo),
    {
      label: t('ClientAndProject'),
      value: clientName && projectName ? `${clientName} | ${projectName}` : siteName,
    },
    {
      label: t('Order'),
      value: orderId ? t('allocations.list.orderNumber', orderId) : null,
      children: props.orderName && <div className="caption">{props.orderName}</div>,
    },
    { label: t('WO'), value: props.externalJobNumber },
    { label: t('PO'), value: props.poNumber },
    { label: t('Comments'), value: props.comments, isReadOnlyTextArea: true },
  ]
  const shown = rows.filter(({ value }) => !!value)
  return (
    <>
      <SectionHeader text={t('timesheet.details')} />
      <IonList className="card-list">
        {shown.map((row, place) => (
          <ItemField key={row.label} {...row} readonly noLine={place === shown.length - 1} />
        ))}
      </IonList>
    </>
  )
}

const Directions = ({ latitude, longitude }: { latitude: number; longitude: number }) => (
  <button
    type="button"
    className="assignment-directions body-1"
    onClick={() => openDirections(latitude, longitude)}
  >
    {t('GetDirections')}
  </button>
)
