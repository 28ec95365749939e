/*
 * Finds the contacts that belong to a chosen client, project or supplier and makes options of
 * them. `searchContacts` gathers the ids and gives `noAnswer` when none is chosen or the device is
 * offline; otherwise `loadAutocompleteContacts` asks the server and also leaves the rows in
 * `PagedStore`. A failed request comes out as null, so the caller can tell it from a search that
 * was not made.
 */
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { standardClient } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import { autocompleteContactFragment, type AutocompleteContact } from '../records'
import { rowsOf } from '../rowsOf'
import { toNumber } from './dropahead'
import { noAnswer, type Option } from './Option'

type Id = EntityId | null

export interface ContactSearch {
  query?: string
  emailContactDetails?: { clientId?: Id; projectId?: Id; supplierId?: Id } | null
  fieldData?: { client?: Id; project?: Id; supplier?: Id } | null
  /** "id", or the e-mail address when it is anything else. */
  valueType?: string
  hasEmail?: boolean
}

const query = graphqlString`query AutocompleteContacts(
  $query: String, $project_id: [Int], $client_id: [Int], $supplier_id: [Int], $has_email: Boolean
) {
  AutocompleteContacts(
    query: $query, project_id: $project_id, client_id: $client_id, supplier_id: $supplier_id, has_email: $has_email
  ) { ...${autocompleteContactFragment.name} }
} ${autocompleteContactFragment}`

/** "Ann Lee - ann@example.com (Client, Supplier)" */
export function contactLabel({
  label,
  email,
  type,
}: Pick<AutocompleteContact, 'label' | 'email' | 'type'>): string {
  // `'Client,Supplier'` becomes `(Client, Supplier)`, each kind translated by itself. An empty or
  // null type stays falsy, so no empty parentheses appear.
  const kinds = type && type.split(',').map((kind) => t(kind.trim()).trim())
  return label + (email ? ` - ${email}` : '') + (kinds ? ` (${kinds.join(', ')})` : '')
}

/** Contacts of the chosen client, project or supplier; null when the server does not answer. */
export async function searchContacts(search: ContactSearch): Promise<Option[] | null> {
  const { emailContactDetails: details, fieldData, valueType, hasEmail = true } = search
  // The contact details go before the form's fields, and `||` passes over an empty text as well as
  // null. A chosen `'301'` is sent as 301.
  const client_id = toNumber(details?.clientId || fieldData?.client)
  const project_id = toNumber(details?.projectId || fieldData?.project)
  const supplier_id = toNumber(details?.supplierId || fieldData?.supplier)
  // Has to be this very list and not a new empty one, because `checkEmptyData` recognises it by
  // identity.
  if ((!client_id && !project_id && !supplier_id) || OfflineStore.isOffline) return noAnswer
  const contacts = await loadAutocompleteContacts({
    query: search.query,
    client_id,
    project_id,
    supplier_id,
    has_email: hasEmail,
  })
  return (
    contacts?.map((contact) => ({
      label: contactLabel(contact),
      value: valueType === 'id' ? contact.id : contact.email,
    })) ?? null
  )
}

async function loadAutocompleteContacts(
  variables: Record<string, unknown>,
): Promise<AutocompleteContact[] | null> {
  const collection = PagedStore.autocompleteContacts
  collection.isFetching = true
  const answer = await standardClient.query<{ AutocompleteContacts: unknown }>({
    query,
    variables,
  })
  // Reset before the answer is looked at, so an unsuccessful one does not leave the collection
  // marked as fetching.
  collection.isFetching = false
  if (!answer.success) return null
  const contacts = rowsOf<AutocompleteContact>(answer.body.AutocompleteContacts, autocompleteContactFragment)
  collection.setData(contacts, { type: 'autocompleteContact' })
  return contacts
}
