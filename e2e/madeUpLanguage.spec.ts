/*
 * Shows the pages in a made-up language on a phone's screen and gathers texts that stayed English
 * and faults in the layout. The first test proves on a small page that such a text is noticed at
 * all.
 */
import { expect, test } from '@playwright/test'
import { findPlaces } from './pages/addresses'
import { faultsOf } from './pages/faults'
import { speakMadeUp } from './pages/foreignTexts'
import { phone, turnTo, walkTo } from './pages/walk'

const groups = 12

test('an English word between translated ones is seen', async ({ page }) => {
  const { untranslated } = await speakMadeUp(page)
  // The bold word counts as translated because its sentence is, and the last paragraph says itself
  // that it is English.
  await page.setContent(
    '<html lang="fi"><p>⟦Open······ <b>Kiln</b> now···⟧</p><p>Save changes</p><p lang="en">Invoices</p></html>',
  )
  expect(await untranslated()).toEqual(['Save changes'])
})

for (let group = 0; group < groups; group++) {
  test(`every page can be said in another language, and has room for it (${group + 1} of ${groups})`, async ({
    page,
  }) => {
    test.setTimeout(240_000)
    const { untranslated } = await speakMadeUp(page)
    await turnTo(page, phone)
    // Shares the places out by remainder: group 0 takes 0, 12, 24 and so on, so none is walked
    // twice.
    const places = await findPlaces(page.request, (index) => index % groups === group)
    for (const place of places.filter(({ at }) => at === 0)) {
      if (!(await walkTo(page, place))) continue
      const found = [
        ...(await untranslated()).map((text) => `written past the texts: “${text}”`),
        // Names end with a sign of more where words beside them are twice as long, and lines lie closer.
        ...(await faultsOf(page)).filter((fault) => !/^(squeezed|a press)/.test(fault)),
      ]
      // A soft check notes the faults and lets the walk go on to the next place.
      expect.soft(found, place.address).toEqual([])
    }
  })
}
