import { IonList } from '@ionic/react'
import { ItemField } from '#/components/kit/ItemField'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import type { ContactFragment, OrderContactFragment } from '#/data/dashboard/documents'
import { openExternal } from '#/device/browser'
import { t } from '#/foundation/texts/translator'

const ways = [
  { field: 'officePhone', label: 'contact.officephone', scheme: 'tel' },
  { field: 'mobilePhone', label: 'contact.mobile', scheme: 'tel' },
  { field: 'email', label: 'contact.email', scheme: 'mailto' },
] as const

type Contact = OrderContactFragment & Partial<ContactFragment>

/** Whom to ask about an order; a tap calls or writes. */
export function AllocationContacts({ contacts }: { contacts: readonly Contact[] }) {
  if (contacts.length === 0) return null
  return (
    <>
      <SectionHeader text={t('contact.title')} />
      {contacts.map((contact) => {
        const known = ways.filter(({ field }) => contact[field])
        return (
          <IonList key={contact.id} className="card-list assignment-card">
            <ItemField
              readonly
              label={t('contact.fullname')}
              value={`${contact.firstName ?? ''} ${contact.lastName ?? ''}`.trim()}
              noLine={known.length === 0}
            />
            {known.map(({ field, label, scheme }, place) => (
              <ItemSelectField
                key={field}
                noChevron
                label={t(label)}
                value={contact[field]}
                noLine={place === known.length - 1}
                onClick={() => openExternal(`${scheme}:${contact[field]}`)}
              />
            ))}
          </IonList>
        )
      })}
    </>
  )
}
