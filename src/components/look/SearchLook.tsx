/*
 * Shows a searchable list of made-up contacts. `findContacts` is the list's action and returns no
 * records; it puts them into `PagedStore.contacts`, the store that the page is given by name.
 */
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { SearchableListPage } from '../classic/lists/SearchableListPage'
import { Section } from './Section'
import { wait } from '#/util/wait'

/** Three pages of contacts; a search finds some of them. */
async function findContacts(params: { query: string; page: number }) {
  await wait(600)
  // Filtering comes before slicing, so pages are counted in matches, and the search heeds upper
  // and lower case. Pages step by 25 but hold up to 26: without a query, page 0 is 1 to 26, page 1
  // is 26 to 51 and page 2 is 51 to 60.
  const found = Array.from({ length: 60 }, (_, at) => ({ id: at + 1, first_name: `Contact ${at + 1}` }))
    .filter(({ first_name }) => first_name.includes(params.query))
    .slice(params.page * 25, params.page * 25 + 26)
  PagedStore.contacts.setData(found as never, params)
}

export function SearchLook() {
  return (
    <Section title="A searchable list">
      <div style={{ position: 'relative', height: 600 }}>
        <SearchableListPage
          title="contact.title"
          store="contacts"
          icon="contact"
          searchRoute="/myitems/contacts/:search?"
          match={{ params: {} }}
          action={findContacts}
          layoutGenerator={({ first_name }) => ({ rows: [{ text: first_name, icon: 'contact' }] })}
        />
      </div>
    </Section>
  )
}
