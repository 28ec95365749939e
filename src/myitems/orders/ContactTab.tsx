import { makeEmailRow, makePhoneRow } from '#/components/classic/cards/cardRows'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import type { Order } from '#/data/queryapi/records'
import { normalisePhoneNumber } from '#/util/normalisePhoneNumber'

export const ContactTab = ({ contacts }: Pick<Order, 'contacts'>) => (
  <GroupedCardList
    loadingIcon="user"
    cards={contacts.map(({ first_name, last_name, office_phone, mobile, email }, at) => ({
      // Contacts may share an address, or have none.
      key: String(at),
      rows: [
        { label: 'Name', text: [first_name, last_name].filter(Boolean).join(' '), icon: 'user' },
        {
          ...makePhoneRow(() => normalisePhoneNumber(office_phone), 'OfficePhone', 'phoneOffice'),
          text: office_phone,
        },
        makePhoneRow(() => normalisePhoneNumber(mobile), 'Mobile', 'phoneMobile'),
        makeEmailRow(() => email),
      ],
    }))}
  />
)
