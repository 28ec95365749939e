import { expect, test } from 'vitest'
import { seeded } from '../../../local-platform/seeded'
import { DiaryEditing } from './DiaryEditing'
import { emptyDiary, emptyTask, type Diary } from '../models/Diary'
import type { DiaryMaterial } from '../models/diaryRecords'
import type { TimeBlock } from '../models/TimeBlock'

type Writer = 'Ann' | 'Ben'
const questions = { Ann: 1, Ben: 2 }

const item = (id: string, comments: string, quantity: number): DiaryMaterial => ({
  id,
  material: { id: 1, name: 'Sand' },
  quantity,
  rate: 1,
  asset: null,
  supplier: null,
  comments,
  docket: null,
})
const block = (id: number, by: Writer): TimeBlock => ({
  worker: { id, name: `${by}’s worker`, avatar: null },
  time: { start: 420, end: 900, break: 30, total: 450 },
  workItems: [],
  allowances: [],
})

/** What somebody has written, and an item and a worker's hours of their own that were there before. */
const written = (diary: Diary, by: Writer) => ({
  items: diary.materialTransactions
    .filter(({ comments }) => comments!.startsWith(by))
    .map(({ comments, quantity }) => `${comments} ${quantity}`)
    .sort(),
  notes: diary.notes
    .map(({ description }) => description!)
    .filter((text) => text.startsWith(by))
    .sort(),
  answer: (diary.additionalAnswers as { field_id: number; value: string }[]).find(
    ({ field_id }) => field_id === questions[by],
  )?.value,
  hours: diary.orderTasks[0]!.timeBlocks.filter(({ worker }) => worker.name.startsWith(by))
    .map(({ worker, time }) => `${worker.id} ${time.end}`)
    .sort(),
})

const planned = { id: 4201, start_time: '07:00', end_time: '15:00', dates: [], order_task_shift: null }
const task = { id: 251, name: 'Concreter', is_asset_required: false }

test.each(['one that was signed', 'a new one'])(
  'two people change %s at random, while answers and requests get lost and each looks at it now and then: nothing is lost, doubled or brought back',
  (kind) => {
    for (let seed = 0; seed < 500; seed++) {
      const random = seeded(seed)
      const below = (end: number) => Math.floor(random() * end)
      let number = 0
      const changeHours = (diary: Diary, by: Writer): Diary => {
        const [orderTask] = diary.orderTasks
        const { timeBlocks } = orderTask!
        const at = timeBlocks.findIndex(({ worker }) => worker.name.startsWith(by))
        const known = timeBlocks[at]
        const end = 900 + ++number
        const changed = [
          () => [...timeBlocks, block((by === 'Ann' ? 1000 : 5000) + number, by)],
          () => (known ? timeBlocks.with(at, { ...known, time: { ...known.time, end } }) : timeBlocks),
          () => (known ? timeBlocks.toSpliced(at, 1) : timeBlocks),
        ][below(3)]!()
        return { ...diary, orderTasks: [{ ...orderTask!, timeBlocks: changed }] }
      }
      const change = (diary: Diary, by: Writer): Diary => {
        const { materialTransactions: items, notes, additionalAnswers } = diary
        const answers = additionalAnswers as { field_id: number; value: string }[]
        const text = `${by} ${++number}`
        const itemAt = items.findIndex(({ comments }) => comments!.startsWith(by))
        const noteAt = notes.findIndex(({ description }) => description!.startsWith(by))
        const others = answers.filter(({ field_id }) => field_id !== questions[by])
        const steps: (() => Partial<Diary>)[] = [
          () => ({ materialTransactions: [...items, item(`_${number}`, text, number)] }),
          () => ({ notes: [...notes, { id: `_${number}`, description: text, attachment: null }] }),
          () =>
            itemAt < 0
              ? {}
              : { materialTransactions: items.with(itemAt, { ...items[itemAt]!, quantity: number }) },
          () => (noteAt < 0 ? {} : { notes: notes.with(noteAt, { ...notes[noteAt]!, description: text }) }),
          () => (itemAt < 0 ? {} : { materialTransactions: items.toSpliced(itemAt, 1) }),
          () => (noteAt < 0 ? {} : { notes: notes.toSpliced(noteAt, 1) }),
          () => ({ additionalAnswers: [...others, { field_id: questions[by], value: text }] }),
          () => (by === 'Ann' ? { summary: { ...diary.summary, weather: below(2) ? text : 'Dry' } } : {}),
          () => changeHours(diary, by),
          () => changeHours(diary, by),
        ]
        return { ...diary, ...steps[below(steps.length)]!() }
      }
      /** New rows get ids, and all notes are made anew. */
      const store = (diary: Diary): Diary => ({
        ...diary,
        materialTransactions: diary.materialTransactions.map((one) =>
          one.id.startsWith('_') ? { ...one, id: String(2000 + ++number) } : one,
        ),
        notes: diary.notes.map((note) => ({ ...note, id: String(2000 + ++number) })),
        orderTasks: diary.orderTasks.map((one) => ({
          ...one,
          timeBlocks: one.timeBlocks.map((hours) => ({
            ...hours,
            timesheet: hours.timesheet ?? {
              id: 2000 + ++number,
              isApproved: false,
              createdBy: { id: 1, name: '' },
              modifiedBy: { id: 1, name: '' },
            },
          })),
        })),
      })

      const isNew = kind === 'a new one'
      const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
      const empty = emptyDiary(order, '2027-05-03')
      const begun: Diary = {
        ...empty,
        summary: { ...empty.summary, weather: 'Dry' },
        additionalAnswers: [],
        orderTasks: [
          {
            ...emptyTask('2027-05-03', { ...planned, description: null, task }),
            timeBlocks: [block(1, 'Ann'), block(2, 'Ben')],
          },
        ],
        materialTransactions: isNew ? [] : [item('1', 'Ann', 1), item('2', 'Ben', 1)],
      }
      let server = isNew ? begun : store(begun)
      let own = server
      const editing = new DiaryEditing('1', { own, before: server, sent: [] })
      let others = written(server, 'Ben')
      const takeUp = () => {
        editing.change(() => own)
        expect([seed, editing.takeUp(server)]).toEqual([seed, []])
        own = editing.diary
      }
      for (const [time, end] of [isNew ? 1 : below(3), below(3), below(3), 0].entries()) {
        const isFirst = isNew && time === 0
        for (let i = below(3); i > 0; i--) own = change(own, 'Ann')
        for (let i = isFirst ? 0 : below(3); i > 0; i--) server = store(change(server, 'Ben'))
        if (!isFirst) takeUp()
        others = written(server, 'Ben')
        // Taken, with or without an answer; the third way is that it never arrives.
        editing.change(() => own)
        editing.noteSent()
        if (end < 2) server = store(own)
        if (!isFirst && below(2)) takeUp()
      }
      expect([seed, server.summary.weather, written(server, 'Ann'), written(server, 'Ben')]).toEqual([
        seed,
        own.summary.weather,
        written(own, 'Ann'),
        others,
      ])
    }
  },
)
