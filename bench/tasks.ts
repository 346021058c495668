import { halden, sampleId } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { backendItself } from '~/tools/testPeople'

export default bench(async ({ browser, address }) => {
  const project_id = sampleId('Kiln maintenance')
  const task = (index: number) => ({
    workspace_id: halden,
    project_id,
    workflow_id: sampleId('Workflow Maintenance'),
    workflow_status_id: sampleId(`Maintenance: ${['Planned', 'In work', 'Tested'][index % 3]}`),
    title: `Firing number ${index}`,
    tags: index % 50 === 0 ? ['Rare'] : null,
    sort_order: index * 1000,
  })
  const tasks = Array.from({ length: 4900 }, (_, index) => task(index))
  for (let at = 0; at < tasks.length; at += 1000) {
    await backendItself()
      .from('hub_tasks')
      .insert(tasks.slice(at, at + 1000))
      .throwOnError()
  }

  const page = await browser.newPage({ baseURL: address })
  await signIn(page, 'maya', `/essentials/flow/projects/${project_id}?view=board`)
  const cards = page.locator('[data-card]')
  await cards.first().waitFor()
  const most = await cards.count()

  await page.getByRole('button', { name: 'Filter', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Tags' }).click()
  const box = page.getByRole('checkbox', { name: 'Rare' })
  await box.waitFor()
  const shownAfter = await box.evaluate(async (element: HTMLInputElement) => {
    const second = () => document.querySelectorAll('[data-card]')[1]?.getAttribute('data-card')
    const before = second()
    const start = performance.now()
    element.click()
    while (second() === before && performance.now() - start < 5000) await new Promise((resolve) => setTimeout(resolve))
    return performance.now() - start
  })
  await page.keyboard.press('Escape')

  let requests = 0
  page.on('request', (request) => (requests += Number(/\/(rest|functions|storage)\/v1\//.test(request.url()))))
  await cards.getByRole('link').first().click()
  await page.getByRole('dialog').getByText('Activity').waitFor()
  await page.waitForLoadState('networkidle')
  await page.close()
  return {
    'Cards in the document, of a board with 5,000 tasks (at most 300)': `${most}`,
    'Until a filter over them shows (at most 50 ms)': `${Math.round(shownAfter)} ms`,
    'Requests to open a task (at most 3)': `${requests}`,
  }
})
