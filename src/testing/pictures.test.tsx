/*
 * Checks that forms which take photos do not let themselves be sent while a photo is still on its
 * way, and that they have it afterwards. The camera is replaced by promises that wait in `coming`
 * until `arrive` settles the oldest, so a test decides what happens in between. Each row of
 * `places` holds a form and the texts by which its controls are found, and the same tests run over
 * all rows. Forms that take several photos are also asked for a second before the first is there,
 * and a last test follows a typed docket number into what is submitted.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { ComponentProps, ReactNode } from 'react'
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { ChargeableItemForm } from '#/chargeable-items/ChargeableItemForm'
import { defaultChargeableItemValues } from '#/chargeable-items/chargeableItemValues'
import { createDashboardClient } from '#/data/dashboard/client'
import { pickPhotos, type PickResult } from '#/device/camera'
import { DocketCapture } from '#/dockets/capture/DocketCapture'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { OrderMessageComposer } from '#/order-messages/conversation/OrderMessageComposer'
import { JournalEntryForm } from '#/order-messages/journals/JournalEntryForm'
import { LeaveRequestForm } from '#/profile/leave/LeaveRequestForm'
import { ActualQuantityForm } from '#/sitediary-orders/records/quantities/ActualQuantityForm'
import { NoteSheet } from '#/sitediary/notes/NoteSheet'
import { ProgressEntryForm } from '#/sitediary/progress/ProgressEntryForm'
import { QuantitiesForm } from '#/sitediary/quantities/QuantitiesForm'
import { AppStore } from '#/state/stores/AppStore'
import { CapturedDocketEditor } from '#/timesheets/editor/dockets/CapturedDocketEditor'

interface KitInput {
  'aria-label': string
  onIonInput: (event: { detail: { value: string } }) => void
}

// Vitest lifts `vi.mock` above the imports, so the forms already get the replaced `pickPhotos`.
// The rest of the module stays real.
vi.mock('#/device/camera', async (original) => ({ ...(await original<object>()), pickPhotos: vi.fn() }))
// The storage takes everything.
vi.mock('#/data/files/uploadFile', () => ({ uploadFile: async () => 'stored/slab.jpg' }))
// The kit's own sheet of choices comes with an animation, and its inputs tell nothing outside a browser.
vi.mock('@ionic/react', async (original) => ({
  ...(await original<object>()),
  // Turns the change event of a plain input into the shape that the forms expect from the kit,
  // with the text under `detail.value`.
  IonInput: ({ onIonInput, 'aria-label': label }: KitInput) => (
    <input aria-label={label} onChange={({ target }) => onIonInput({ detail: { value: target.value } })} />
  ),
  // Draws the choices as plain buttons while `isOpen` is true. Other props are dropped, so a tap
  // runs the handler of its button and nothing else; closing is up to the form.
  IonActionSheet: ({
    isOpen,
    buttons,
  }: {
    isOpen: boolean
    buttons: { text: string; handler?: () => void }[]
  }) =>
    isOpen &&
    buttons.map(({ text, handler }) => (
      <button key={text} onClick={handler}>
        {text}
      </button>
    )),
}))

/** A large picture comes when the test says so. */
const coming: ((picked: PickResult) => void)[] = []
/**
 * Numbers the pictures, so that two of them can be told apart by their data URL.
 */
let pictures = 0
/**
 * Settles the request that has waited longest: the first call gives 'data:image/png,1', the second
 * 'data:image/png,2'. A request must be waiting, or the call fails, which is why the tests wait
 * for the length of `coming` first.
 */
const arrive = () => {
  const picture = { name: 'slab.jpg', blob: new Blob(['x']), dataUrl: `data:image/png,${++pictures}` }
  coming.shift()!({ files: [picture], cancelled: false, denied: false })
}

beforeAll(async () => {
  AppStore.graphClient = await createDashboardClient()
})
beforeEach(() => {
  AppStore.device.isWebClient = false
  // Setting the length to 0 empties the array in place, which a `const` allows, and hands the same
  // 0 to the counter.
  pictures = coming.length = 0
  // The promise stays open, as only its `resolve` is put aside. This is the time in which a form
  // has to hold back its button.
  vi.mocked(pickPhotos).mockImplementation(() => new Promise((resolve) => coming.push(resolve)))
})
// Without this the form of the last test would stay in the document and `named` could find its
// buttons.
afterEach(cleanup)

const nothing = () => undefined
const diary = { siteDiaryIdentifier: { orderId: 'Order:1', date: '2024-05-01' } }
const photoQuestion = [{ id: 1, type: 'imagecapture', question: 'Photos' }]

interface Place {
  /**
   * The element is made once while the file loads, but each test renders it anew, so no state of
   * the form passes from one test to the next.
   */
  form: ReactNode
  /** What is tapped before the camera can be chosen. */
  open?: string
  /** A text that is written while the photo comes. */
  write?: string
  /**
   * The text or label of the button, or a selector where it begins with a dot, as in
   * '.order-message-send'.
   */
  send: string
  /** Several can be added. */
  isList?: boolean
}

const places: Record<string, Place> = {
  'a progress entry': {
    form: (
      <ProgressEntryForm
        title="Progress"
        activity={{ name: 'Concreting', unitOfMeasureLabel: 'm' }}
        progress={{ budget: 10, done: 0 }}
        mode="unit"
        onModeChange={nothing}
        onSave={async () => true}
      />
    ),
    send: 'Save',
    isList: true,
  },
  'the quantities of a diary': {
    form: <QuantitiesForm {...diary} siteDiary={{} as never} output={{} as never} />,
    open: 'Upload Image',
    send: 'Save',
    isList: true,
  },
  'a quantity of an order': {
    form: (
      <ActualQuantityForm title="Quantity" onClose={nothing} saved={{ amount: 2 }} budget={5} unit="m">
        {null}
      </ActualQuantityForm>
    ),
    send: 'Save',
    isList: true,
  },
  'a note': { form: <NoteSheet {...diary} />, open: 'Upload Image', send: 'Save' },
  'a message': {
    form: <OrderMessageComposer onSend={async () => {}} onOpenImage={nothing} />,
    open: 'Send a message...',
    send: '.order-message-send',
  },
  'an older message': {
    form: <JournalEntryForm identifier={1} onJournalSubmit={nothing} onClose={nothing} />,
    open: 'Upload a file',
    write: 'Comment*',
    send: 'Add',
  },
  'a leave request': {
    form: (
      <LeaveRequestForm
        initialValues={{
          draft: 'form',
          leaveType: {} as never,
          startDate: '2027-01-04',
          endDate: '2027-01-05',
        }}
        isBegun
      />
    ),
    open: 'Add Attachment',
    send: 'Submit',
  },
  'a chargeable item': {
    form: (
      <ChargeableItemForm
        item={{ ...defaultChargeableItemValues(), material: { id: '1', name: 'Sand' } as never }}
        hideAdditionalQuestions
        onSubmit={async () => {}}
      />
    ),
    open: 'Upload Docket',
    send: 'Save',
  },
  'a paper docket of a timesheet': {
    form: (
      <CapturedDocketEditor
        number=""
        url={null}
        readonly={false}
        submitting={false}
        onSubmit={nothing}
        onCancel={nothing}
        onDelete={nothing}
      />
    ),
    open: 'Upload Docket',
    send: 'Apply',
  },
  'a paper docket': {
    form: <DocketCapture {...({ match: { url: '' } } as never as ComponentProps<typeof DocketCapture>)} />,
    send: 'Submit',
  },
  'additional questions': {
    form: <AdditionalQuestionsForm questions={photoQuestion} onSubmit={nothing} />,
    send: 'Submit',
  },
}

/** The button with that text, or else what has that label. */
const named = (name: string) =>
  screen.queryAllByText(name).at(-1)?.closest<HTMLElement>('button, ion-button') ??
  (name.startsWith('.') ? document.querySelector<HTMLElement>(name)! : screen.getByLabelText(name))
/**
 * A form can hold back its button in three ways: by `disabled`, by `aria-disabled`, or by an
 * `inert` element around it. Each of them counts as not ready.
 */
const canSend = (name: string) => {
  const button = named(name) as HTMLButtonElement
  return !button.disabled && button.ariaDisabled !== 'true' && !button.closest('[inert]')
}
/**
 * Finds the pictures by their numbered URLs. One picture can be found more than once if it is
 * drawn more than once, and the pattern reads a single digit, which is enough for the two that a
 * test takes.
 */
const shown = () => document.body.innerHTML.match(/data:image\/png,\d/g) ?? []

describe.each(Object.entries(places))('%s', (_, { form, open, write, send, isList }) => {
  // Goes the whole way for each photo, with the first tap only where the row names one.
  const takePhoto = () => {
    if (open) fireEvent.click(named(open))
    fireEvent.click(named('Take a photo'))
  }

  test('waits for a photo from the tap on, and has it then', async () => {
    render(form)
    takePhoto()
    await waitFor(() => expect(coming).toHaveLength(1))
    // The photo has been asked for but has not come, so sending now would leave it out.
    expect(canSend(send)).toBe(false)
    // Writing in between draws the form again, and the photo that comes later must still find its
    // place.
    if (write) fireEvent.change(named(write), { target: { value: 'Gate 3' } })
    arrive()
    await waitFor(() => expect(canSend(send)).toBe(true))
    // Some forms show the name of the file and others the picture, so either will do.
    expect(document.body.textContent + shown().join()).toMatch(/\.jpg|data:image/)
  })

  test.runIf(isList)('takes a second one before the first has come', async () => {
    render(form)
    takePhoto()
    takePhoto()
    await waitFor(() => expect(coming).toHaveLength(2))
    arrive()
    arrive()
    // Counts different pictures through a `Set`. If the second photo had replaced the first, only
    // one would be left.
    await waitFor(() => expect(new Set(shown()).size).toBe(2))
  })
})

test('the number of a docket that is typed while its photo comes goes along', async () => {
  const onSubmit = vi.fn()
  const docket = { number: '', url: null, readonly: false, submitting: false }
  render(<CapturedDocketEditor {...docket} {...{ onSubmit }} onCancel={nothing} onDelete={nothing} />)
  fireEvent.click(named('Upload Docket'))
  fireEvent.click(named('Take a photo'))
  await waitFor(() => expect(coming).toHaveLength(1))
  // Typed after the camera was opened and before the photo is there. A handler that still held the
  // number from the time of the tap would submit ''.
  fireEvent.change(screen.getByLabelText('Number'), { target: { value: '77' } })
  arrive()
  await waitFor(() => expect(canSend('Apply')).toBe(true))
  fireEvent.click(named('Apply'))
  // The picture ends in 1 because `beforeEach` has set the counter back.
  expect(onSubmit.mock.lastCall![0]).toMatchObject({ number: '77', image: { localUrl: 'data:image/png,1' } })
})
