/*
 * Shows the ways to reach one contact in a dialog that is open exactly as long as a contact is
 * given. The contact is first turned into a list of rows, each with an icon, a text and perhaps an
 * address; rows without a text fall out, and the rest are drawn in order. A row with an address is
 * a button that hands it to the device, one without is plain text.
 */
import { IonItem, IonLabel } from '@ionic/react'
import { Icon } from '#/components/classic/Icon'
import { IconButton } from '#/components/classic/IconButton'
import type { IconName } from '#/components/classic/iconPictures'
import { Dialog } from '#/components/kit/Dialog'
import type { Contact } from '#/data/queryapi/records'
import { openExternal } from '#/device/browser'
import { t } from '#/foundation/texts/translator'
import { formatAddress } from '#/util/formatAddress'
import { normalisePhoneNumber } from '#/util/normalisePhoneNumber'

interface SearchContactCardProps {
  /**
   * Doubles as the open state: undefined closes the dialog and takes its content away.
   */
  contact: Contact | undefined
  /**
   * Reached both from the close button and from the dialog's own dismissal, so it has to bear
   * either.
   */
  onClose: () => void
}

/** How to reach a contact. */
export const SearchContactCard = ({ contact, onClose }: SearchContactCardProps) => (
  <Dialog isOpen={!!contact} onDidDismiss={onClose}>
    {contact && <ContactCard contact={contact} onClose={onClose} />}
  </Dialog>
)

interface Way {
  icon: IconName
  text?: string | null
  /** What a tap opens. */
  address?: string
}

function waysTo(contact: Contact): Way[] {
  const { email, address_1: address1, address_2: address2, suburb, state } = contact
  // An address is built even for a missing number; that does no harm, because a row with an empty
  // text is dropped below together with its address.
  const phone = (icon: IconName, number: string | null): Way => {
    const text = normalisePhoneNumber(number)
    return { icon, text, address: `tel:${text}` }
  }
  // The order here is the order on the card. The icons also serve as React keys, so no two rows
  // may share one.
  const ways: Way[] = [
    { icon: 'email', text: email, address: `mailto:${email}` },
    phone('phoneMobile', contact.mobile),
    phone('phoneOffice', contact.office_phone),
    { icon: 'location', text: formatAddress({ address1, address2, suburb, state }) },
  ]
  return ways.filter(({ text }) => text)
}

function ContactCard({ contact, onClose }: { contact: Contact; onClose: () => void }) {
  const ways = waysTo(contact)
  return (
    <div className="search-contact">
      <IconButton name="close" label={t('Close')} className="search-contact-close" onClick={onClose} />
      <h2>{[contact.first_name, contact.last_name].filter(Boolean).join(' ')}</h2>
      <p>{[contact.job_title, contact.company].filter(Boolean).join(', ')}</p>
      {ways.map(({ icon, text, address }, at) => (
        <IonItem
          key={icon}
          button={!!address}
          detail={false}
          lines={at < ways.length - 1 ? 'inset' : 'none'}
          onClick={address ? () => openExternal(address) : undefined}
        >
          <Icon name={icon} color="hint" />
          <IonLabel className="search-contact-text">{text}</IonLabel>
        </IonItem>
      ))}
    </div>
  )
}
