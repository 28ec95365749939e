import type { CardItem } from '#/components/classic/cards/CardItem'
import { makeEmailRow, makePhoneRow } from '#/components/classic/cards/cardRows'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { openExternal } from '#/device/browser'
import { normalisePhoneNumber } from '#/util/normalisePhoneNumber'

type Contact = LegacyAllocation['order']['contacts'][number]

/** Whom to call about an order. */
export const AllocationDetailTab = ({ contacts }: { contacts: readonly Contact[] }) => (
  <GroupedCardList cards={contacts.map(toCard)} loadingIcon="user" />
)

function toCard({ first_name, last_name, office_phone, mobile, email }: Contact, place: number): CardItem {
  return {
    // Some contacts share an address, or have none.
    key: `${place} ${email}`,
    rows: [
      { label: 'Name', text: [first_name, last_name].filter(Boolean).join(' '), icon: 'user' },
      {
        label: 'OfficePhone',
        text: office_phone,
        icon: 'phoneOffice',
        onTextClick: () => openExternal(`tel:${normalisePhoneNumber(office_phone)}`),
      },
      makePhoneRow(() => normalisePhoneNumber(mobile), 'Mobile', 'phoneMobile'),
      makeEmailRow(() => email),
    ],
  }
}
