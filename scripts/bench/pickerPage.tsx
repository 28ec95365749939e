import { createRoot } from 'react-dom/client'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import { Form } from '#/forms-engine'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'

const kinds = ['Bridge', 'Road', 'Harbour', 'Tunnel']

/** What `picker.ts` asks of the page. */
const bench = {
  /** A form without a connection, whose one field has that many records to choose from. */
  async show(count: number) {
    OfflineStore.setConnection('offline')
    const projects = Array.from({ length: count }, (_, value) => ({
      value,
      label: `${kinds[value % kinds.length]} ${value}, stage ${value % 7}`,
    }))
    await storageService.setOfflineAutocomplete('project', projects)
    createRoot(document.body.appendChild(document.createElement('div'))).render(
      <Form
        metadata={[{ id: 'place', type: 'project', parent_type: 'dropahead' }]}
        dataManager={new AutocompleteFetch()}
      />,
    )
  },
}
export type PickerBench = typeof bench
Object.assign(globalThis, { bench })
