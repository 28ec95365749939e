import type { Page } from '@playwright/test'
import { DateTime } from 'luxon'
import { olderRecords } from '../local-platform/query/olderRecords'
import { expect, test } from './app'
import { stored } from './deviceStorage'
import { pictureFile } from './pictureFile'
import { inTheApp, signIn } from './signIn'
import { MIA, work } from './workday'

const save = (page: Page) => page.getByRole('button', { name: 'Save' }).click()

const today = DateTime.now().setZone('Australia/Brisbane')

/** A day of this month. */
async function pick(page: Page, field: string, day: number) {
  await page.locator('.form-page').getByRole('button', { name: field }).click()
  const name = today.set({ day }).setLocale('en').toFormat('dd LLLL yyyy')
  await page.getByRole('button', { name, exact: true }).click()
}

test('proof of a competency outlasts a reload and a refusal, and goes with both photos', async ({
  page,
  platform,
}) => {
  await signIn(page, 'mia', { path: '/#/profile' })
  await page.getByText('Competencies', { exact: true }).click()
  await expect(page.getByText('Working at heights')).toBeVisible()
  await page.getByRole('button', { name: 'Request New Competency' }).click()
  await page.getByRole('button', { name: 'Competency', exact: true }).click()
  await page.getByText('First aid').click()
  const photo = page.locator('input[type=file]')
  await photo.setInputFiles(pictureFile('front.png'))
  await expect(page.getByText('front.png', { exact: true })).toBeVisible()
  await photo.setInputFiles(pictureFile('back.png'))
  await expect(page.getByText('back.png', { exact: true })).toBeVisible()

  await expect
    .poll(async () => JSON.stringify((await stored(page)).profile_drafts))
    .toMatch(/qualifications\/[^"]+back\.png/)
  await page.reload()
  await inTheApp(page)
  await expect(page.getByText('back.png', { exact: true })).toBeVisible()
  await pick(page, 'Issue Date', 16)
  await pick(page, 'Expiry Date', 15)
  await save(page)
  await expect(page.getByText('Issue date must be before expiry date')).toHaveCount(2)
  await pick(page, 'Expiry Date', 16)
  platform.fail({
    operation: 'uploadCompetency',
    status: 200,
    body: [{ data: null, errors: [{ message: 'Not legible' }] }],
    times: 1,
  })
  await save(page)
  await expect(page.getByText('Not legible')).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()
  await save(page)
  await expect(page.getByText('Competency request form submitted')).toBeVisible()
  const day = today.set({ day: 16 }).toISODate()
  expect(olderRecords(work(platform)).proofs).toEqual([
    expect.objectContaining({
      document_name: 'First aid',
      issue_date: day,
      expiry_date: day,
      attachment: expect.stringContaining('comptency_upload.jpg'),
    }),
  ])

  // Nothing of it is left for the next one.
  await page.getByRole('button', { name: 'Request New Competency' }).click()
  await expect(page.getByText('Upload a file')).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).last().click()
  await expect(photo).toHaveCount(0)

  // Who goes back while it is on its way stays where they are.
  await page.getByText('Working at heights').click()
  await photo.setInputFiles(pictureFile('front.png'))
  await pick(page, 'Issue Date', 15)
  await pick(page, 'Expiry Date', 16)
  platform.fail({ operation: 'uploadCompetency', delay: 2000, times: 1 })
  await save(page)
  await expect(page.getByText('Submitting Competency request')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('Competency request form submitted')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Request New Competency' })).toBeVisible()
  expect(olderRecords(work(platform)).proofs).toHaveLength(2)
  await expect.poll(async () => Object.keys(Object((await stored(page)).profile_drafts))).toEqual([])
})

test('a photo whose upload a reload cut off is named', async ({ page, platform }) => {
  await signIn(page, 'mia', { path: '/#/profile/request/induction' })
  platform.fail({ path: '/storage', method: 'PUT', delay: 30_000, times: 1 })
  await page.locator('input[type=file]').setInputFiles(pictureFile('front.png'))
  await expect(page.getByText('Uploading front.png')).toBeVisible()
  await expect.poll(async () => JSON.stringify((await stored(page)).profile_drafts)).toContain('front.png')
  await page.reload()
  await expect(page.getByText('An error occurred attaching the image: front.png.')).toBeVisible()
})

test('a new document for what the worker holds, whose kind must be known first', async ({
  page,
  platform,
}) => {
  const { id } = work(platform).heldQualifications.find(
    ({ userId, qualificationId }) =>
      userId === MIA && work(platform).qualifications.need(qualificationId).kind === 'induction',
  )!
  platform.fail({ operation: 'getMyInductions', status: 500 })
  await signIn(page, 'mia', { path: `/#/profile/update/induction/${id}` })
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('loading')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
  platform.recover()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('Client site rules')).toBeVisible()
  await expect(page.getByText('Expiry Date')).toHaveCount(0)
})
