/*
 * Measures the developers' page of building blocks in a real browser: sizes, colours and touch
 * targets in the looks of iOS and Android, and how dialogs, the strip of days, swiped rows, long
 * lists and growing fields behave. A worker-wide fixture builds the page and serves it. The tests
 * open pages of their own from the browser, several of them as narrow as a phone, since their
 * numbers depend on that width. Helpers that run inside the page return plain values, which the
 * tests then compare.
 */
import type { Page } from '@playwright/test'
import { expect, test as base } from '@playwright/test'
import { startPlatform } from '../local-platform/index'

/** The developers' page is no part of the app: it is built here, by the same rules. */
const test = base.extend<object, { origin: string }>({
  origin: [
    async ({}, serve) => {
      // The build comes first, because the platform serves the folder that it fills. The platform
      // closes after the worker's tests are through.
      const { build } = await import('vite')
      await build({
        logLevel: 'error',
        build: { outDir: '.cache/look', rolldownOptions: { input: 'look.html' } },
      })
      const platform = await startPlatform({ port: 0, builtAppFolder: '.cache/look' })
      await serve(platform.origin)
      await platform.close()
    },
    { scope: 'worker' },
  ],
})

// One build serves them all.
base.describe.configure({ mode: 'default' })

/** Font size, colour and height of the first element that matches, also inside the kit's elements. */
const measure = (page: Page, selector: string) =>
  page
    .locator(selector)
    .first()
    .evaluate((element) => {
      const { fontSize, color, backgroundColor, borderRadius } = getComputedStyle(element)
      const { height } = element.getBoundingClientRect()
      // Rounded, so that a fraction of a pixel from the layout doesn't fail a comparison.
      return { fontSize, color, backgroundColor, borderRadius, height: Math.round(height) }
    })

/** Texts at half their size or so; the smallest that is meant is the map's line of thanks, 9 px. */
const tooSmall = (page: Page) =>
  page.evaluate(() => {
    const found: string[] = []
    const walk = (node: Node) => {
      // An element without client rects isn't drawn, so its texts don't count, and neither do
      // those made of blanks.
      if (node instanceof Text && node.data.trim() && node.parentElement?.getClientRects().length) {
        const { fontSize } = getComputedStyle(node.parentElement)
        // Below 9 and not up to it: a text of exactly 9 px passes.
        if (parseFloat(fontSize) < 9) found.push(`${node.data.trim()}: ${fontSize}`)
      }
      // The kit's elements keep parts of their content in shadow roots, which childNodes doesn't
      // reach, so both trees are walked. The text of a style element is CSS and not something to
      // read.
      if (node instanceof Element && node.shadowRoot) node.shadowRoot.childNodes.forEach(walk)
      if (!(node instanceof HTMLStyleElement)) node.childNodes.forEach(walk)
    }
    walk(document.body)
    return found
  })

/** Buttons that a thumb would miss 21 px above or below their middle. */
const hardToHit = (page: Page) =>
  page.locator('ion-button:not(.button-disabled)').evaluateAll((buttons) =>
    buttons
      .filter((button) => {
        // elementFromPoint knows just what is in the window and gives null beyond it, so each
        // button is brought to the middle before it is measured.
        button.scrollIntoView({ block: 'center' })
        const { left, top, width, height } = button.getBoundingClientRect()
        // Asks what lies 21 px above and below the middle. A button 60 px high reaches 30 px each
        // way and passes; a lower one passes only if its touch area extends beyond its box.
        return [-21, 21].some(
          (away) => document.elementFromPoint(left + width / 2, top + height / 2 + away) !== button,
        )
      })
      .map((button) => button.textContent),
  )

test('texts, colours and touch targets have their size in both looks', async ({ browser, origin }) => {
  const page = await browser.newPage()
  await page.goto(`${origin}/look.html`)
  for (const look of ['ios', 'md'] as const) {
    // Ctrl+I shows the other look: first iOS, which this browser would not get.
    await page.keyboard.press('Control+i')
    await expect(page.locator(`html.${look} ion-title`).first()).toBeVisible()
    // Until the fonts have loaded, texts are laid out in a substitute and have other sizes.
    await page.evaluate(() => document.fonts.ready)
    const ios = look === 'ios'

    // The look is passed as a message, so a failure tells in which round it happened.
    expect(await tooSmall(page), look).toEqual([])
    expect(await hardToHit(page), look).toEqual([])

    const sizes: Record<string, string> = {}
    for (const selector of [
      'ion-title',
      'ion-badge',
      'ion-chip',
      'ion-card-content',
      'ion-item ion-label',
      'ion-item p',
      '.caption',
      '.headline-2',
      '.MuiInputBase-input',
    ])
      sizes[selector] = (await measure(page, selector)).fontSize
    // Compared as one object, so a failure shows the wrong sizes together. Only the card's content
    // differs between the two looks.
    expect(sizes, look).toEqual({
      'ion-title': '18px',
      'ion-badge': '13px',
      'ion-chip': '14px',
      'ion-card-content': ios ? '16px' : '14px',
      'ion-item ion-label': '16px',
      'ion-item p': '12px',
      '.caption': '11px',
      '.headline-2': '22px',
      '.MuiInputBase-input': '16px',
    })
    expect(await measure(page, 'ion-toolbar')).toMatchObject({ height: 56 })
    expect(await measure(page, 'ion-button.button-full')).toMatchObject({ height: 60 })
    expect(await measure(page, '.card-list')).toMatchObject({ borderRadius: ios ? '8px' : '4px' })
    expect(await measure(page, '.allocation-status-declined')).toMatchObject({
      backgroundColor: 'rgb(255, 205, 194)',
    })
    // True once this weight of the font can be drawn without loading anything more.
    expect(await page.evaluate(() => document.fonts.check('500 16px UI-Montserrat'))).toBe(true)

    await page.getByRole('button', { name: 'Error', exact: true }).click()
    const toast = page.locator('ion-toast.toast-error')
    await expect(toast.getByText('Failed to upload. Try again.')).toHaveCSS('font-size', '14px')
    // The toast is closed before the next step, so that it neither covers the page nor is still
    // there in the second round.
    await toast.getByRole('button').click()
    await expect(toast).toBeHidden()

    await page.getByRole('button', { name: 'Modal', exact: true }).click()
    await expect(page.locator('ion-modal ion-title')).toHaveCSS('font-family', /^UI-Montserrat/)
    await page.getByRole('button', { name: 'Close the modal' }).click()
    // The modal has to be gone before the loop turns, because the next look is measured on the
    // same page.
    await expect(page.getByText('Over the page')).toBeHidden()
  }
})

test('a dialog opened from another stays, and a result waits until it can be read', async ({
  browser,
  origin,
}) => {
  const page = await browser.newPage()
  await page.goto(`${origin}/look.html`)
  const open = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // Kept to the modal, since the page behind it may have buttons of the same name.
  const tap = (name: string) => page.locator('ion-modal').getByRole('button', { name, exact: true }).click()

  await open('Two questions')
  await tap('Submit')
  // The first dialog closes while the second opens. Its closing must not take the second along.
  await expect(page.getByText('Is everything right?')).toBeHidden()
  await expect(page.getByText('One more thing')).toBeVisible()
  await tap('OK')
  await expect(page.getByText('One more thing')).toBeHidden()

  await open('Failure')
  // The notice that asks to wait gives way to the failure, which then stays until the worker taps
  // OK.
  await expect(page.getByText('Please wait')).toBeVisible()
  await expect(page.getByText('The shift has not started yet.')).toBeVisible()
  await tap('OK')
  await expect(page.getByText('The shift has not started yet.')).toBeHidden()
})

test('the chosen day stands in the middle of its strip', async ({ browser, origin }) => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.goto(`${origin}/look.html`)
  const chosen = page.locator('.date-card.selected')
  await chosen.waitFor()
  const awayFromMiddle = async () => {
    const { x, width } = (await chosen.boundingBox())!
    // The window is 390 px wide, so its middle is at 195. A card at x 160 with a width of 70 has
    // its middle there too and gives 0.
    return Math.abs(x + width / 2 - 195)
  }
  // Asked repeatedly, because the strip may still be scrolling.
  await expect.poll(awayFromMiddle).toBeLessThan(1)

  // The day two places after the chosen one. The selector depends on the choice, so after the
  // click it stands for another day; that is why the text is read before.
  const next = page.locator('.date-strip-day:has(.selected) + .date-strip-day + .date-strip-day .date-card')
  const day = await next.innerText()
  await next.click()
  // innerText breaks the line between the parts of the card, while toHaveText compares the text
  // without that break.
  await expect(chosen).toHaveText(day.replace('\n', ''))
  await expect.poll(awayFromMiddle).toBeLessThan(1)
})

test('a row that is swiped shows what is behind it, and no tap slips through', async ({
  browser,
  origin,
}) => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.goto(`${origin}/look.html`)
  const rows = page.getByRole('region', { name: 'Rows to swipe' })
  const names = rows.getByRole('button', { name: /^Worker/ })
  const swipe = async (name: string, distance: number) => {
    const button = rows.getByRole('button', { name })
    await button.scrollIntoViewIfNeeded()
    const { x, y, width } = (await button.boundingBox())!
    // Starts 20 px inside the right edge, so that the row has room to move to the left.
    await page.mouse.move(x + width - 20, y + 20)
    await page.mouse.down()
    // Five steps give the row a series of moves, like a finger does, and not a single jump.
    await page.mouse.move(x + width - 20 + distance, y + 20, { steps: 5 })
    await page.mouse.up()
  }
  // Tapping a worker adds another one.
  await swipe('Worker 2', -30)
  await swipe('Worker 2', -80)
  // Still three: neither the short swipe nor the longer one was taken for a tap, which would have
  // added a worker.
  await expect(names).toHaveCount(3)
  // Counted from 0, so this is the button behind the second row.
  await rows.getByRole('button', { name: 'delete' }).nth(1).click()
  await expect(names).toHaveText(['Worker 1', 'Worker 3'])
})

test('a list goes on as long as there is more, and begins again with another search', async ({
  browser,
  origin,
}) => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.goto(`${origin}/look.html`)
  const list = page.getByRole('region', { name: 'A searchable list' })
  const cards = list.getByTestId('global-list-card')
  // The list grows by 25 as its last card comes into view: 25, 50, and then the remaining 10,
  // which make 60. The last scroll brings up the notice that there is no more.
  for (const count of [25, 50, 60]) {
    await expect(cards).toHaveCount(count)
    await cards.last().scrollIntoViewIfNeeded()
  }
  await expect(list.getByText('No more items found')).toBeVisible()
  await list.getByRole('textbox').fill('Contact 1')
  // Eleven fits "Contact 1" together with "Contact 10" to "Contact 19".
  await expect(list.getByText('11 items found')).toBeAttached()
  // The list was scrolled to its end; a new search has to begin at the top again.
  await expect(cards.first()).toBeInViewport()
})

test('a comment grows with its text, and the page does not move under it', async ({ browser, origin }) => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.goto(`${origin}/look.html`)
  const field = page.getByRole('region', { name: 'Older inputs' }).getByRole('textbox', { name: 'Comments' })
  // The click scrolls the field into view before its place is taken, so that scrolling isn't
  // mistaken for a jump of the page.
  await field.click()
  const place = async () => {
    const { y, height } = (await field.boundingBox())!
    return { y: Math.round(y), height: Math.round(height) }
  }
  const { y, height } = await place()
  await field.fill('one\ntwo\nthree\nfour')
  // Four lines make the field 24 px higher while its top stays where it was. Emptied, it has to
  // shrink back to exactly its first height.
  expect(await place()).toEqual({ y, height: height + 24 })
  await field.fill('')
  expect(await place()).toEqual({ y, height })
})
