import { halden } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { backendItself } from '~/tools/testPeople'

export default bench(async ({ browser, address }) => {
  const page = await browser.newPage({ baseURL: address })
  const list = '/essentials/flow/requests?view=list'
  await signIn(page, 'maya', list)
  /** The quickest of several: what else the machine does only adds to it. */
  const open = async () => {
    const times: number[] = []
    for (let round = 0; round < 4; round++) {
      const start = performance.now()
      await page.goto(list)
      await page.getByRole('table').getByRole('link').first().waitFor()
      times.push(performance.now() - start)
    }
    return Math.min(...times)
  }
  const few = await open()
  const requests = Array.from({ length: 5000 }, (_, index) => ({
    workspace_id: halden,
    title: `Request number ${index}`,
    status: 'new',
    requested_at: new Date(Date.UTC(2026, 0, 1, 0, index)).toISOString(),
  }))
  for (let at = 0; at < requests.length; at += 1000) {
    await backendItself()
      .from('hub_work_requests')
      .insert(requests.slice(at, at + 1000))
      .throwOnError()
  }
  const many = await open()
  await page.close()
  return { 'A list of 5,000 requests, against one of eight (at most 2)': `× ${(many / few).toFixed(1)}` }
})
