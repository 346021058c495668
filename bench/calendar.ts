import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

export default bench(async ({ browser, address }) => {
  const { workspaceId, people } = await newTeam('owner')
  const { owner } = people
  const event = (index: number, changes: object = {}) => ({
    workspace_id: workspaceId,
    user_id: owner.userId,
    title: `Firing ${index}`,
    timezone: 'Europe/Oslo',
    start_time: `2026-05-${String((index % 28) + 1).padStart(2, '0')}T0${index % 9}:00:00Z`,
    end_time: `2026-05-${String((index % 28) + 1).padStart(2, '0')}T0${index % 9}:45:00Z`,
    ...changes,
  })
  const single = Array.from({ length: 500 }, (_, index) => event(index))
  const series = Array.from({ length: 100 }, (_, index) =>
    event(index, { start_time: '2023-05-01T08:00:00Z', end_time: '2023-05-01T09:00:00Z', recurrence: 'weekly' }),
  )
  const page = await browser.newPage({ baseURL: address })
  await page.clock.setFixedTime('2026-05-14T10:00:00Z')
  await signIn(page, owner.email, '/intelligence/calendar?view=month&date=2026-04-01')

  /** From the key to the next month until it stands there. */
  const turn = async () => {
    await page.getByRole('heading', { name: 'April 2026', level: 1 }).waitFor()
    await page.waitForLoadState('networkidle')
    return page.evaluate(async () => {
      const start = performance.now()
      window.dispatchEvent(new KeyboardEvent('keydown', { key: 'j', code: 'KeyJ', bubbles: true }))
      while (!document.querySelector('h1')?.textContent.startsWith('May')) await new Promise((next) => setTimeout(next))
      await new Promise((next) => requestAnimationFrame(() => setTimeout(next)))
      return performance.now() - start
    })
  }
  const measure = async () => {
    const times: number[] = []
    for (let run = 0; run < 5; run++) {
      times.push(await turn())
      await page.keyboard.press('k')
    }
    return times.toSorted((a, b) => a - b)[2] ?? 0
  }
  const empty = await measure()
  await backendItself()
    .from('mail_calendar_events')
    .insert([...single, ...series])
    .throwOnError()
  await page.reload()
  await page.locator('[data-event]').first().waitFor()
  const full = await measure()
  let requests = 0
  page.on('request', (request) => (requests += Number(/\/(rest|functions)\/v1\//.test(request.url()))))
  await page.keyboard.press('w')
  await page.keyboard.press('j')
  await page.waitForLoadState('networkidle')
  await page.close()
  return {
    'A month with 500 events and 100 series, to an empty one (at most 3 times)': (full / empty).toFixed(1),
    'Until that month is drawn': `${Math.round(full)} ms`,
    'Requests for another view (none)': `${requests}`,
  }
})
