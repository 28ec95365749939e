/*
 * Turns a held record into a card of name, issue date and expiry. A missing status gives no
 * colour, and without a click handler the card gets none either.
 */
import type { UserCompetency, UserInduction } from '#/data/queryapi/records'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { t } from '#/foundation/texts/translator'
import { formatWeekdayDate, isoDatePart } from '#/util/dates'
import type { CardItem } from '../cards/CardItem'

export type HeldRecord = UserCompetency | UserInduction

/**
 * Null passes through, which lets the expiry row fall back to its no-expiry text with ??; an issue
 * date of null gives no text.
 */
const dayText = (time: string | null) => time && formatWeekdayDate(isoDatePart(time))

export function toComplianceCard(record: HeldRecord, onClick?: (id: number) => void): CardItem {
  const { id, type, status, issue_date, expiry_time } = record
  return {
    key: String(id),
    statusColor: status ? statusPaletteColor(status) : undefined,
    rows: [
      { label: 'compliance.name', text: type?.name, icon: 'document' },
      { label: 'compliance.issuedate', text: dayText(issue_date), icon: 'date' },
      {
        label: 'compliance.expires',
        text: dayText(expiry_time) ?? t('compliance.noexpiry'),
        icon: 'expiry',
      },
    ],
    onClick: onClick && (() => onClick(id)),
  }
}
