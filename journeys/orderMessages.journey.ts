/*
 * Sends order messages from the newer conversation and the older paged list while the simulated
 * platform fails or loses answers. Both tests compare the page with the message store, where a
 * message sent twice would show as an extra record. The failures carry a `times`, so later
 * attempts succeed without a call to recover.
 */
import { expect, test } from './app'
import { pictureFile } from './pictureFile'
import { signIn } from './signIn'
import { MIA, work } from './workday'

const ORDER = 4101

test('a message that could not be sent waits for a tap, and goes out once', async ({ page, platform }) => {
  const { messages } = work(platform)
  // Leaves out Mia's "Will do.", so that only what this test writes is counted.
  const own = () => messages.where(({ userId, comment }) => userId === MIA && comment !== 'Will do.')
  const composer = page.getByRole('textbox', { name: 'Send a message...' })
  const write = async (text: string) => {
    await composer.fill(text)
    await page.getByRole('button', { name: 'Send', exact: true }).click()
  }
  const failed = page.getByText('Tap to try again')

  await signIn(page, 'mia', { path: '/#/shifts' })
  await page.getByTestId('order-messages').first().click()
  // The wait has to begin before the click, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose from' }).click()
  await (await chooser).setFiles(pictureFile('pump.png'))
  platform.fail({ path: '/storage', method: 'PUT', status: 500, times: 1 })
  await write('The pump is here')
  await expect(failed).toBeVisible()
  // It is in the conversation: sent from the composer it would go out twice.
  await expect(composer).toBeHidden()
  // The picture goes up first. When that fails, no message without its picture may be left behind.
  expect(own()).toEqual([])
  await failed.click()
  await expect(failed).toBeHidden()
  // While it is sent again nothing asks for a tap either.
  await expect
    .poll(own)
    .toMatchObject([{ comment: 'The pump is here', attachment: expect.stringContaining('jpg') }])

  // Who comes back meanwhile sees that it is on its way.
  platform.fail({ operation: 'addOrderMessage', noAnswer: 'lost', delay: 2000, times: 2 })
  await page.getByRole('button', { name: 'Send a message...' }).click()
  await write('Hose is broken')
  await page.getByRole('button', { name: 'Close' }).click()
  await page.getByTestId('order-messages').first().click()
  await expect(page.getByText('Hose is broken')).toBeVisible()
  // The two checks belong in this order: no tap is asked for while the message is on its way, and
  // it is only once both answers, each two seconds late, are lost.
  await expect(failed).toBeHidden()
  await expect(failed).toBeVisible()
  await page.getByRole('button', { name: 'Close' }).click()
  await page.getByTestId('menu-button').click()
  await page.getByTestId('home-button').click()
  await page.getByTestId('order-messages').first().click()
  await failed.click()
  await expect(failed).toBeHidden()
  await expect(page.getByText('Hose is broken')).toHaveCount(1)
  // The message with the picture and this one make two, although this one's answer was lost twice
  // before the tap.
  await expect.poll(own).toHaveLength(2)
})

test('the older list shows the messages of an order page by page, a new one first', async ({
  page,
  platform,
}) => {
  const { messages } = work(platform)
  const others = messages.where(({ orderId }) => orderId === ORDER).length
  const now = Date.now() / 1000
  // Fills the order up to exactly 30: with 3 there already, 27 are added. Pairs share a second (1
  // and 2 lie 60 seconds back, 3 and 4 lie 120), so paging by time alone could skip or repeat one.
  for (let i = 1; i <= 30 - others; i += 1)
    messages.add({
      orderId: ORDER,
      userId: MIA,
      comment: `Load ${i}`,
      attachment: null,
      displayInMobile: true,
      // Two by two at the same second, as the server counts.
      addedAt: Math.floor(now) - 60 * Math.ceil(i / 2),
    })
  const cards = page.getByTestId('journal-card')
  const add = page.getByRole('button', { name: 'Add', exact: true })

  await signIn(page, 'mia', { path: `/#/journals/orders/${ORDER}` })
  await expect(cards).toHaveCount(25)
  const loadMore = page.getByRole('button', { name: 'Load more order messages' })
  platform.fail({ operation: 'getJournalList', status: 500, times: 1 })
  await loadMore.click()
  await page.getByRole('button', { name: 'OK' }).click()
  // A failed page keeps the first 25 and can be asked for again.
  await expect(cards).toHaveCount(25)
  await loadMore.click()
  await expect(cards).toHaveCount(30)
  await expect(page.getByText('No more order messages found')).toBeVisible()

  await page.getByRole('button', { name: '+ Add New' }).click()
  await page.getByLabel('Upload a file').setInputFiles(pictureFile('deck.png'))
  await expect(page.getByText('deck.png')).toBeVisible()
  // The picture alone is not enough; a comment is required.
  await expect(add).toBeDisabled()
  await page.getByLabel('Comment*').fill('Deck is poured')
  await page.context().setOffline(true)
  await expect(page.getByText("You're offline.")).toBeVisible()
  // The form has to keep its picture and comment through the break in the connection.
  await page.context().setOffline(false)
  platform.fail({ operation: 'addOrderJournal', noAnswer: 'lost', times: 1 })
  await add.click()
  await expect(cards).toHaveCount(31)
  await expect(cards.first()).toContainText('Deck is poured')
  // The answer was lost once, so the list and the store must agree on a single new message.
  expect(messages.where(({ comment }) => comment === 'Deck is poured')).toHaveLength(1)

  await cards.first().click()
  await page.getByRole('button', { name: 'deck.png' }).click()
  await expect(page.getByRole('img', { name: 'deck.png' })).toBeVisible()
})
