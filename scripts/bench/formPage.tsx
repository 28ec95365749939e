import { createRoot } from 'react-dom/client'
import { Form, type FieldMetadata } from '#/forms-engine'
import { ThemeRoot } from '#/foundation/theme'

const choices = ['Dry', 'Wet'].map((value) => ({ value }))
const kinds: Partial<FieldMetadata>[] = [
  { type: 'text' },
  { type: 'number' },
  { type: 'date' },
  { type: 'dropdown', choices },
  { type: 'radio', choices },
  { type: 'checkbox', choices },
  { type: 'textarea' },
]
const makeFields = (count: number): FieldMetadata[] =>
  Array.from({ length: count }, (_, at) => ({
    type: 'text',
    ...kinds[at % kinds.length],
    id: at,
    question: `Question ${at}`,
    // Every fifth one shows once the first has an answer.
    ...(at % 5 === 4 && {
      is_conditional: true,
      condition: { question: 1, has_value: 'any', should_display: false },
    }),
  }))

const fields: FieldMetadata[] = [
  ...makeFields(150),
  { id: 'people', type: 'array', min_count: 30, field: { id: 0, type: 'fieldgroup', fields: makeFields(5) } },
]

const nextFrame = () =>
  new Promise<number>((resolve) =>
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now())
      port2.postMessage(undefined)
    }),
  )

function addPlainInput(field: Element): HTMLInputElement {
  const input = document.createElement('input')
  input.className = 'plain'
  field.after(input)
  return input
}

/** What `form.ts` asks of the page. */
const bench = {
  /** A form of 300 fields; gives the milliseconds until all have settled. */
  open: () =>
    new Promise<number>((resolve) => {
      const start = performance.now()
      const root = document.body.appendChild(document.createElement('div'))
      createRoot(root).render(
        <ThemeRoot>
          <div style={{ height: '100vh', overflowY: 'auto' }}>
            <Form metadata={fields} onChangeMap={() => resolve(performance.now() - start)} />
          </div>
        </ThemeRoot>,
      )
    }),
  /** Milliseconds from each keystroke to the frame that shows it: in a field, or in a plain input beside it. */
  async type(path: string, word: string, isPlain: boolean): Promise<number[]> {
    const field = document.querySelector(`[data-path='${path}']`)!
    const plain =
      field.parentElement!.querySelector<HTMLInputElement>(':scope > .plain') ?? addPlainInput(field)
    const input = isPlain ? plain : field.querySelector('input')!
    input.focus()
    field.scrollIntoView({ block: 'center' })
    // What scrolling has brought into view is drawn by then.
    for (let frame = 0; frame < 10; frame++) await nextFrame()
    const times: number[] = []
    for (const letter of word) {
      const start = await nextFrame()
      document.execCommand('insertText', false, letter)
      times.push((await nextFrame()) - start)
    }
    return times
  },
}
export type FormBench = typeof bench
Object.assign(globalThis, { bench })
