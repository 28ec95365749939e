import { expect, test } from './app'
import { pictureFile } from './pictureFile'
import { signIn } from './signIn'
import { allocations, work } from './workday'

test('what was used on an order is recorded, corrected and deleted in the older form', async ({
  page,
  platform,
}) => {
  const [allocation] = allocations(platform)
  const { orderRoleId } = work(platform).shifts.need(allocation!.shiftId)
  const { orderId } = work(platform).orderRoles.need(orderRoleId)
  const items = () => work(platform).materialTransactions.where((item) => item.orderRoleId === orderRoleId)
  const docket = () => work(platform).capturedDockets.get(items()[0]!.capturedDocketIds[0]!)
  const day = work(platform).now().set({ day: 16 }).setLocale('en')
  const answer = page.getByRole('textbox', { name: 'Received by' })
  const openItem = async () => {
    await page.goto('about:blank')
    await page.goto(`/#/material/edit/${items()[0]!.id}`)
  }
  const button = (name: string) => page.getByRole('button', { name, exact: true })

  await signIn(page, 'mia', { path: `/#/material/add/order/${orderId}/orderTask/${orderRoleId}` })
  await page.getByRole('button', { name: 'Chargeable item *' }).click()
  await page.getByText('Concrete N32').click()
  await expect(page.getByLabel('Rate *')).toHaveValue('285')
  await button('+1').click()
  await page.getByLabel('Upload a file').setInputFiles(pictureFile('docket.png'))
  await page.getByLabel('Docket Number').fill('RC-1')
  await page.getByRole('button', { name: 'Docket Date' }).click()
  await button(day.toFormat('d LLLL yyyy')).click()
  await answer.fill('Ann')
  await button('Add').click()
  await expect(page.getByText('Chargeable item successfully added')).toBeVisible()
  expect(items()).toMatchObject([{ quantity: 2, rate: 285 }])
  expect(items()[0]!.answers).toContainEqual(expect.objectContaining({ field_id: 1, value: 'Ann' }))
  const kept = { number: 'RC-1', picture: expect.stringContaining('docket.png') }
  expect(docket()).toMatchObject({ ...kept, date: day.toISODate() })

  await openItem()
  await expect(answer).toHaveValue('Ann')
  await button('+1').click()
  platform.fail({ operation: 'updateMaterialTransaction', status: 500, times: 1 })
  await button('Save').click()
  await button('OK').click()
  await button('Save').click()
  await expect(page.getByText('Chargeable item updated')).toBeVisible()
  expect(items()).toMatchObject([{ quantity: 3, capturedDocketIds: [expect.any(Number)] }])
  expect(docket()).toMatchObject(kept)

  await openItem()
  await button('options').click()
  await page.locator('ion-action-sheet').getByText('Delete').click()
  await expect(page.getByText('Are you sure you want to delete the Concrete N32')).toBeVisible()
  await page.locator('ion-modal').getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('Chargeable item successfully deleted.')).toBeVisible()
  expect(items()).toEqual([])
})

test('what was used on a shift is recorded on its page; nothing that was typed is lost when it fails', async ({
  page,
  platform,
}) => {
  const { id, shiftId } = allocations(platform)[0]!
  const { orderRoleId } = work(platform).shifts.need(shiftId)
  const items = () => work(platform).materialTransactions.where((item) => item.orderRoleId === orderRoleId)
  const sheet = page.locator('ion-modal')
  const save = sheet.getByRole('button', { name: 'Save' })
  const quantity = sheet.getByRole('spinbutton', { name: 'Quantity' })
  const row = page.locator('.chargeable-item-card')

  await signIn(page, 'mia', { path: `/#/allocations-two/${btoa(`TrackingAllocation:${id}`)}` })
  await page.getByRole('button', { name: 'Add Chargeable Item' }).click()
  await sheet.getByText('Concrete N32').click()
  await sheet.getByLabel('Upload Docket').setInputFiles(pictureFile('docket.png'))
  await sheet.getByRole('textbox', { name: 'Number' }).fill('RC-1')
  platform.fail({ path: '/storage', method: 'PUT', status: 500, times: 1 })
  await save.click()
  await expect(page.getByText('Image failed to upload. Please try again.')).toBeVisible()
  platform.fail({ operation: 'createMaterialTransaction', noAnswer: 'lost', times: 1 })
  await save.click()
  await expect(row).toHaveText(['Concrete N32 (m³)1 x $285 each'])
  expect(items()).toMatchObject([{ quantity: 1, capturedDocketIds: [expect.any(Number)] }])

  await row.click()
  await quantity.fill('2.5')
  // Neither a lost connection nor a tap on "Cancel" takes it away.
  await page.context().setOffline(true)
  await expect(page.getByText("You're offline.")).toBeVisible()
  await page.context().setOffline(false)
  await sheet.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByText('Are you sure you want to cancel?')).toBeVisible()
  await page.locator('ion-modal.dialog').getByRole('button', { name: 'Cancel' }).click()
  await save.click()
  await expect(row).toContainText('2.5 x $285 each')

  await row.click()
  await sheet.getByRole('button', { name: 'delete', exact: true }).click()
  await save.click()
  await expect.poll(items).toMatchObject([{ quantity: 2.5, capturedDocketIds: [] }])
  await expect(save).toBeHidden()

  await row.click()
  await sheet.getByText('Delete Item').click()
  await page.locator('ion-modal.dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(row).toHaveCount(0)
  expect(items()).toEqual([])
})
