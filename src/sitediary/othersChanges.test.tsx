// @vitest-environment node
import { expect, test } from 'vitest'
import type { SupervisorSaveSiteDiaryInput, SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { playOlderWorker } from '#/testing/playOlderWorker'
import '#/testing/wholePage'
import { encodeGlobalId } from '#/util/globalId'

const worker = playOlderWorker()

/**
 * One kind of record: how it is made, found in a diary and changed. The test needs own and theirs
 * to give different values to the same field, and another to touch a different field.
 */
interface Row {
  make(): SupervisorSaveSiteDiaryInput
  record(diary: SupervisorSiteDiaryFragment): { id: string } | null | undefined
  change(id: string, fields: object): SupervisorSaveSiteDiaryInput
  /** What one supervisor writes, what another one does, and something else of the same record. */
  own: object
  theirs: object
  another: object
}

/**
 * Takes the first row of the table, so the table must not be empty.
 */
const idOf = (type: string, table: { all(): { id: number }[] }) => encodeGlobalId(type, table.all()[0]!.id)!
const rows: Record<string, Row> = {
  note: {
    make: () => ({ addNotes: [{ description: 'Gate 1', attachment: 'demo/a.png' }] }),
    record: ({ notes }) => notes?.[0],
    change: (id, fields) => ({ updateNotes: [{ id, ...fields }] }),
    own: { description: 'Gate 2' },
    theirs: { description: 'Gate 3' },
    another: { attachment: null },
  },
  'chargeable item': {
    make: () => ({
      addMaterialTransactions: [
        { materialId: idOf('Material', worker.work.materials), quantity: 6, rate: 2, comments: '' },
      ],
    }),
    record: ({ materialTransactions }) => materialTransactions?.[0],
    // The docket path goes along with each of these updates. findClashes looks it up as
    // capturedDockets, so it clashes only if the dockets differ from those in begunWith.
    change: (id, fields) => ({ updateMaterialTransactions: [{ id, docketFilePath: null, ...fields }] }),
    own: { quantity: 7 },
    theirs: { quantity: 8 },
    another: { comments: 'Late' },
  },
  progress: {
    make: () => ({
      addOrderActivityActuals: [
        { activityId: idOf('Activity', worker.work.activities), amount: 6, comment: '' },
      ],
    }),
    record: ({ orderActivityActuals }) => orderActivityActuals?.[0],
    change: (id, fields) => ({ updateOrderActivityActuals: [{ id, ...fields }] }),
    own: { amount: 7 },
    theirs: { amount: 8 },
    another: { comment: 'Late' },
  },
  quantity: {
    make: () => ({ quantity: { amount: 6, comment: '' } }),
    record: ({ outputActual }) => outputActual,
    // The quantity hangs on the diary itself as outputActual, so it is changed without naming an
    // id.
    change: (_id, fields) => ({ quantity: fields }),
    own: { amount: 7 },
    theirs: { amount: 8 },
    another: { comment: 'Late' },
  },
}

test.each(Object.entries(rows))(
  'a %s that others have changed as well is theirs until its supervisor decides',
  async (_, row) => {
    await worker.open({ person: { tenantId: 'ridgeline', userId: 12 } })
    // Loaded here and not at the top, so that worker.open has finished before this test asks for
    // them.
    const { renderHook } = await import('@testing-library/react')
    const { saveSiteDiary } = await import('./saveSiteDiary')
    const { readSiteDiary } = await import('./refreshSiteDiary')
    const { useSaveSiteDiary } = await import('./useSaveSiteDiary')
    const order = worker.work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
    const identifier = { orderId: encodeGlobalId('Order', order.id)!, date: worker.work.today() }
    // Reads the diary anew each time, so that the checks see what was stored and not what the hook
    // shows.
    const read = async () => row.record((await readSiteDiary(identifier)).supervisorSiteDiary!)!
    await saveSiteDiary(identifier, row.make())
    // Kept as it was before the others wrote; the hook compares against this state.
    const begunWith = await read()
    const { result } = renderHook(() => useSaveSiteDiary(identifier))
    const save = () =>
      result.current.saveSiteDiary({
        input: row.change(begunWith.id, row.own),
        begunWith,
        successText: 'Saved',
        errorText: 'Not saved',
      })
    // Another supervisor's save goes past the hook and names no begunWith.
    const others = (fields: object) => saveSiteDiary(identifier, row.change(begunWith.id, fields))

    await others(row.another)
    await others(row.theirs)
    // The entries are evaluated in order, so the read sees what the save has left. For the note,
    // 'Gate 1' was opened, 'Gate 3' is stored and 'Gate 2' is wanted: all three differ, so the
    // save is refused and 'Gate 3' stays.
    expect([await save(), await read()]).toEqual([false, expect.objectContaining(row.theirs)])
    // The same save goes through the second time. The note ends with 'Gate 2' and without its
    // picture, because only the description was sent and the removal by others stays.
    expect([await save(), await read()]).toEqual([
      true,
      expect.objectContaining({ ...row.own, ...row.another }),
    ])
  },
)

test('answers of others stay, and whoever has answered the same is told', async () => {
  const { overOthers } = await import('./questions/diaryQuestions')
  const fields = ['Visitors', 'Weather', 'Delays'].map((question, id) => ({ id, type: 'text', question }))
  // Answers belong to the questions by position: asked('None', 'Dry') answers Visitors and Weather
  // and has no entry for Delays.
  const asked = (...said: string[]) => ({
    questions: { fields: fields as never },
    answers: said.map((value, field_id) => ({ field_id, value })),
  })
  // Each case was opened with 'None' for Visitors alone. The third list is what an earlier try of
  // the user has sent, if there was one.
  const merge = (own: string[], theirs: string[], sent?: string[]) => {
    const tried = sent && asked(...sent).answers
    const { answers, clashes } = overOthers(asked('None'), asked(...own).answers, asked(...theirs), tried)
    return [Object.fromEntries(answers.map(({ field_id, value }) => [field_id, value])), clashes]
  }
  // Weather is blank with the others, so 'Dry' fills it; Delays is answered only by them, so
  // 'Crane' is kept. Nobody contradicts anybody.
  expect(merge(['None', 'Dry'], ['None', '', 'Crane'])).toEqual([{ 0: 'None', 1: 'Dry', 2: 'Crane' }, []])
  // Visitors was 'None' and is now 'Two' here and 'Three' there: the own answer stays in the
  // result, and theirs is reported as a clash.
  expect(merge(['Two', 'Dry'], ['Three'])).toEqual([{ 0: 'Two', 1: 'Dry' }, ['Three']])
  // What has arrived without an answer is the user's own, who may have changed it back since.
  expect(merge(['None', 'Dry'], ['Two'], ['Two'])).toEqual([{ 0: 'None', 1: 'Dry' }, []])
})
