import { expect, test } from '@playwright/test'
import { findPlaces } from './pages/addresses'
import { barriersOf } from './pages/barriers'
import { faultsOf } from './pages/faults'
import { desk, phone, settle, turnTo, walkTo } from './pages/walk'

test('names what a page does to its texts and buttons', async ({ page }) => {
  await page.setViewportSize(phone.viewport)
  await page.setContent(`<body style="margin:0"><main>
    <div style="width:60px;overflow:hidden;white-space:nowrap">Cut off at its side</div>
    <div style="width:60px;overflow:hidden;white-space:nowrap;text-overflow:ellipsis">With a sign of more</div>
    <h1 class="truncate" style="width:40px;overflow:hidden;text-overflow:ellipsis;white-space:nowrap">Squeezed</h1>
    <header style="width:390px;height:40px;overflow:hidden"><button style="margin-left:380px">Details</button></header>
    <ul style="overflow-x:auto"><li style="width:900px">Scrolls</li></ul>
  </main>`)
  expect(await faultsOf(page)).toEqual([
    'cut off at its side: div “Cut off at its side”',
    'outside the window: button “Details”',
    'squeezed to 40 px: h1.truncate “Squeezed”',
  ])
})

// Each stays well below its time on a busy machine.
const groups = 24

for (let group = 0; group < groups; group++) {
  test(`every page can be read and used, at a desk and on a phone (${group + 1} of ${groups})`, async ({ page }) => {
    test.setTimeout(240_000)
    for (const place of await findPlaces(page.request, (index) => index % groups === group)) {
      await turnTo(page, desk)
      if (!(await walkTo(page, place))) continue
      for (const look of [desk, phone]) {
        if (look === phone) {
          await turnTo(page, phone)
          await settle(page)
        }
        // Another state of a record has the same parts with other buttons.
        const found = [...(await faultsOf(page)), ...(place.at === 0 ? await barriersOf(page) : [])]
        expect.soft(found, `${place.address}, ${look.viewport.width} px wide`).toEqual([])
      }
    }
  })
}
