import { useState } from 'react'
import type { Contact } from '#/data/queryapi/records'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { SearchContactCard } from './SearchContactCard'
import { SearchPersonTiles } from './SearchPersonTiles'

/** The contacts that were found; a tap shows how to reach one. */
export function ContactResults({ contacts }: { contacts: readonly Contact[] }) {
  const [selected, setSelected] = useState<Contact>()
  return (
    <>
      <SearchPersonTiles
        people={contacts}
        onClick={(id) => {
          LegacyAnalytics.track('Search', 'Results', 'Open Contact')
          setSelected(contacts.find((contact) => contact.id === id))
        }}
      />
      <SearchContactCard contact={selected} onClose={() => setSelected(undefined)} />
    </>
  )
}
