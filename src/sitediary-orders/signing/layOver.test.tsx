import { expect, test } from 'vitest'
import { seeded } from '../../../local-platform/seeded'
import { layOver } from './layOver'

interface Item {
  id: number | null
  comments: string
  quantity: number
}
interface Diary {
  weather: string
  material_transactions: Item[]
  notes: { description: string }[]
  additional_answers: { field_id: number; value: string }[]
}
type Writer = 'Ann' | 'Ben'

/** Each changes what they have written, and an item of their own that was there before. */
const questions = { Ann: 1, Ben: 2 }
const written = (diary: Diary, by: Writer) => ({
  items: diary.material_transactions
    .filter(({ comments }) => comments.startsWith(by))
    .map(({ comments, quantity }) => `${comments} ${quantity}`)
    .sort(),
  notes: diary.notes
    .map(({ description }) => description)
    .filter((text) => text.startsWith(by))
    .sort(),
  answer: diary.additional_answers.find(({ field_id }) => field_id === questions[by])?.value,
})

test.each(['one that was signed', 'a new one'])(
  'two people change %s at random, while answers and requests get lost: nothing is lost, doubled or brought back',
  (kind) => {
    for (let seed = 0; seed < 500; seed++) {
      const random = seeded(seed)
      const below = (end: number) => Math.floor(random() * end)
      let number = 0
      const change = (diary: Diary, by: Writer) => {
        const { material_transactions: items, notes, additional_answers: answers } = diary
        const text = `${by} ${++number}`
        const item = items.findIndex(({ comments }) => comments.startsWith(by))
        const note = notes.findIndex(({ description }) => description.startsWith(by))
        const answer = answers.findIndex(({ field_id }) => field_id === questions[by])
        const steps = [
          () => items.push({ id: by === 'Ben' ? 1000 + number : null, comments: text, quantity: number }),
          () => notes.push({ description: text }),
          () => item >= 0 && items.splice(item, 1, { ...items[item]!, quantity: number }),
          () => note >= 0 && notes.splice(note, 1, { description: text }),
          () => item >= 0 && items.splice(item, 1),
          () => note >= 0 && notes.splice(note, 1),
          () => answers.splice(answer >>> 0, 1, { field_id: questions[by], value: text }),
          () => by === 'Ann' && (diary.weather = below(2) ? text : 'Dry'),
        ]
        steps[below(steps.length)]!()
      }
      const isNew = kind === 'a new one'
      const first = (by: Writer, id: number) => ({ id, comments: by, quantity: 1 })
      let server: Diary = {
        weather: 'Dry',
        material_transactions: isNew ? [] : [first('Ann', 1), first('Ben', 2)],
        notes: [],
        additional_answers: [],
      }
      const before = isNew ? undefined : structuredClone(server)
      const own = structuredClone(server)
      const tries: Diary[] = []
      let others = written(server, 'Ben')
      for (const end of [isNew ? 1 : below(3), below(3), below(3), 0]) {
        const isFirst = isNew && tries.length === 0
        for (let i = below(3); i > 0; i--) change(own, 'Ann')
        for (let i = isFirst ? 0 : below(3); i > 0; i--) change(server, 'Ben')
        others = written(server, 'Ben')
        const versions = structuredClone({ before, tries, own, newest: server })
        const content = isFirst
          ? versions.own
          : (layOver(versions as never, () => expect.fail(`${seed}: nobody has changed the same`)) as never)
        // Taken, with or without an answer; the third way is that it never arrives.
        if (end < 2) server = structuredClone<Diary>(content)
        for (const item of server.material_transactions) item.id ??= 2000 + ++number
        if (end === 0) break
        tries.unshift(structuredClone(own))
      }
      expect([seed, server.weather, written(server, 'Ann'), written(server, 'Ben')]).toEqual([
        seed,
        own.weather,
        written(own, 'Ann'),
        others,
      ])
    }
  },
)
