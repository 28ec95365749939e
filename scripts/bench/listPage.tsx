import { createRoot } from 'react-dom/client'
import { SearchableListPage } from '#/components/classic/lists/SearchableListPage'
import type { Contact } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'

const pageSize = 25
const kinds = ['Bridge', 'Road', 'Harbour', 'Tunnel']

/** What `list.ts` asks of the page. */
const bench = {
  /** A list whose server has that many records. */
  show(count: number) {
    const contacts = Array.from({ length: count }, (_, id) => ({
      id,
      first_name: `${kinds[id % kinds.length]} ${id}`,
    })) as Contact[]
    const find = async (params: { query: string; page: number }) => {
      const text = params.query.toLowerCase()
      const found = contacts.filter(({ first_name }) => first_name!.toLowerCase().includes(text))
      const start = params.page * pageSize
      PagedStore.contacts.setData(found.slice(start, start + pageSize + 1), params)
      return found
    }
    createRoot(document.body.appendChild(document.createElement('div'))).render(
      <SearchableListPage
        title="contact.title"
        store="contacts"
        icon="contact"
        searchRoute="/myitems/contacts/:search?"
        match={{ params: {} }}
        action={find}
        layoutGenerator={({ first_name }) => ({ rows: [{ text: first_name, icon: 'contact' }] })}
      />,
    )
  },
}
export type ListBench = typeof bench
Object.assign(globalThis, { bench })
