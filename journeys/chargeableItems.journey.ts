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
