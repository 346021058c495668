import { halden } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench, openingTime } from '~/tools/bench'
import { backendItself } from '~/tools/testPeople'

export default bench(async ({ browser, address }) => {
  const page = await browser.newPage({ baseURL: address })
  const list = '/essentials/flow/requests?view=list'
  await signIn(page, 'maya', list)
  const few = await openingTime(page, list)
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
  const many = await openingTime(page, list)
  await page.close()
  return { 'A list of 5,000 requests, against one of eight (at most 2)': `× ${(many / few).toFixed(1)}` }
})
