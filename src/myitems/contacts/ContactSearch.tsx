/*
 * Lists contacts on a searchable page, each as a card with name, company, job title, ways to reach
 * them and address. The cards have no click handler, as there is no page for a single contact to
 * go to from here.
 */
import { makeEmailRow, makePhoneRow } from '#/components/classic/cards/cardRows'
import type { CardRows } from '#/components/classic/cards/CardItem'
import { SearchableListPage } from '#/components/classic/lists/SearchableListPage'
import { getContactList } from '#/data/queryapi/reads/people'
import type { Contact } from '#/data/queryapi/records'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { formatAddress } from '#/util/formatAddress'
import { normalisePhoneNumber } from '#/util/normalisePhoneNumber'
import { useListAnalytics } from '../useListAnalytics'

/** The tenant's contacts. */
export function ContactSearch({ match }: RouteProps<'/myitems/contacts/:search?'>) {
  const trackSearch = useListAnalytics('Contacts')
  return (
    <SearchableListPage
      title="contact.title"
      store="contacts"
      icon="contact"
      searchRoute="/myitems/contacts/:search?"
      match={match}
      action={getContactList}
      onSearchFinish={trackSearch}
      layoutGenerator={(contact) => ({ rows: contactRows(contact) })}
    />
  )
}

/**
 * The two address lines are renamed to the names that formatAddress takes, and what is not part of
 * the address stays together in contact.
 */
function contactRows({
  address_1: address1,
  address_2: address2,
  suburb,
  state,
  ...contact
}: Contact): CardRows {
  // A missing first or last name leaves no stray space, and with neither the text is empty. Both
  // phone numbers are normalised before they go into their rows.
  return [
    { text: [contact.first_name, contact.last_name].filter(Boolean).join(' '), icon: 'contact' },
    { label: 'Company', text: contact.company, icon: 'client' },
    { label: 'JobTitle', text: contact.job_title, icon: 'title' },
    makeEmailRow(() => contact.email),
    makePhoneRow(() => normalisePhoneNumber(contact.mobile), 'Mobile', 'phoneMobile'),
    makePhoneRow(() => normalisePhoneNumber(contact.office_phone), 'OfficePhone', 'phoneOffice'),
    { label: 'Address', text: formatAddress({ address1, address2, suburb, state }), icon: 'location' },
  ]
}
