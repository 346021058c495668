import { halden } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { backendItself } from '~/tools/testPeople'

const stages = ['lead', 'qualified', 'proposal', 'negotiation', 'won']

export default bench(async ({ browser, address }) => {
  const deal = (index: number) => ({
    workspace_id: halden,
    name: `Deal number ${index}`,
    stage: stages[index % stages.length],
    value: index * 10,
    currency: 'EUR',
    expected_close_date: new Date(Date.UTC(2031, 0, index % 300)).toISOString().slice(0, 10),
  })
  await backendItself()
    .from('hub_deals')
    .insert(Array.from({ length: 2000 }, (_, index) => deal(index)))
    .throwOnError()

  const page = await browser.newPage({ baseURL: address })
  let largest = 0
  page.on('response', async (response) => {
    if (!response.url().includes('/rpc/filter_deals')) return
    largest = Math.max(
      largest,
      await response.text().then(
        (text) => text.length,
        () => 0,
      ),
    )
  })
  await signIn(page, 'maya', '/customers/deals?view=board')
  await page.locator('[data-card]').first().waitFor()
  let most = 0
  for (let round = 0; round < 6; round++) {
    // To the end of what is loaded, in every column, so that more arrives.
    await page.locator('[data-scrolls]').evaluateAll((columns) => {
      for (const column of columns) column.scrollTop = column.scrollHeight
    })
    await page.waitForTimeout(500)
    most = Math.max(most, await page.locator('[data-card]').count())
  }
  await page.close()
  return {
    'Cards in the document, of a board with 2,000 deals (at most 300)': `${most}`,
    'Largest answer for a list of deals (at most 30 kB)': `${Math.round(largest / 1000)} kB`,
  }
})
