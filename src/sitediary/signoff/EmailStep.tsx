/*
 * Lets the supervisor pick which of the client's contacts receive the diary by e-mail.
 * toEmailContacts first drops contacts without an address and joins their names; EmailStep filters
 * that list by the search text, keeps the chosen ones in its own state and hands only their
 * addresses to onNext. Choosing nobody is allowed: onNext then gets an empty list.
 */
import { IonButton, IonList } from '@ionic/react'
import { useState } from 'react'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { PickerFrame } from '#/components/kit/PickerFrame'
import type { OrderContactFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'

export interface EmailContact {
  id: string
  name: string
  email: string
}

/** Those who can get an e-mail. */
export const toEmailContacts = (contacts: readonly OrderContactFragment[]): EmailContact[] =>
  contacts.flatMap(({ id, firstName, lastName, email }) =>
    email ? [{ id, name: [firstName, lastName].filter(Boolean).join(' '), email }] : [],
  )

interface EmailStepProps {
  contacts: readonly EmailContact[]
  onCancel: () => void
  /** In the order in which they were chosen. */
  onNext: (emails: string[]) => void
}

/** Chooses who of the client's people gets the diary by e-mail. */
export function EmailStep({ contacts, onCancel, onNext }: EmailStepProps) {
  const [search, setSearch] = useState('')
  // Kept apart from the search, so contacts that a new search hides stay chosen. The order is that
  // of choosing.
  const [selected, setSelected] = useState<readonly EmailContact[]>([])
  // An empty search is contained in every text and so shows all contacts.
  const wanted = search.toLowerCase()
  const found = contacts.filter(({ name, email }) =>
    [name, email].some((text) => text.toLowerCase().includes(wanted)),
  )
  const toggle = (contact: EmailContact) =>
    setSelected((before) => {
      // If taking the contact out shortens the list, it was chosen and is now dropped; otherwise
      // it goes to the end. With A and B chosen, tapping A leaves B, tapping C gives A, B, C.
      const others = before.filter(({ id }) => id !== contact.id)
      return others.length < before.length ? others : [...others, contact]
    })
  return (
    <PickerFrame
      viewContext="modal"
      title={t('siteDiary.emailModal.emailToClient')}
      onBack={onCancel}
      backText={t('Cancel')}
      searchPlaceholder={t('siteDiary.emailModal.searchPlaceholder')}
      onSearch={setSearch}
      actions={
        <IonButton fill="solid" color="primary" onClick={() => onNext(selected.map(({ email }) => email))}>
          {t(selected.length > 0 ? 'Next' : 'Skip')}
        </IonButton>
      }
    >
      {found.length === 0 && <EmptyListMessage message={t('siteDiary.emailModal.emailsNoneFound')} />}
      <IonList>
        {found.map((contact) => (
          <ChoiceItem
            key={contact.id}
            isChosen={selected.some(({ id }) => id === contact.id)}
            onClick={() => toggle(contact)}
          >
            {contact.name}
            <div className="caption">{contact.email}</div>
          </ChoiceItem>
        ))}
      </IonList>
    </PickerFrame>
  )
}
