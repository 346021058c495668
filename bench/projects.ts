import type { Browser, Page, Request } from '@playwright/test'
import { bench } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

const list = '/create/projects'

/** A workspace with so many projects, on the screen of its owner. */
async function newStudio(browser: Browser, baseURL: string, count: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const design = (index: number) => ({
    workspace_id,
    name: `Card ${index}`,
    thumbnail_url: '/favicon.svg',
    content: { pages: [{ id: 'page', name: 'Page 1', width: 600, height: 400, elements: [] }] },
    created_at: new Date(Date.UTC(2026, 0, 1) - index * 60_000).toISOString(),
  })
  const rows = Array.from({ length: count }, (_, index) => design(index))
  await backendItself().from('workspace_design_projects').insert(rows).throwOnError()
  const page = await (await browser.newContext({ baseURL })).newPage()
  await page.goto(`/auth/login?redirect=${encodeURIComponent(list)}`)
  await page.getByLabel('Email address').fill(people.owner.email)
  await page.getByLabel('Password', { exact: true }).fill(people.owner.password)
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.getByText('Card 9', { exact: true }).waitFor()
  return { page, colleague: people.editor.client }
}

async function timeToShow(page: Page): Promise<number> {
  const start = performance.now()
  await page.goto(list)
  await page.getByText('Card 9', { exact: true }).waitFor()
  return performance.now() - start
}

const middle = (times: number[]) => times.toSorted((left, right) => left - right)[Math.floor(times.length / 2)] ?? 0

/** In turns, as other work on the machine slows both. */
async function timesToShow(pages: Page[]): Promise<number[]> {
  const times: number[][] = pages.map(() => [])
  for (let round = 0; round < 7; round++)
    for (const [index, page] of pages.entries()) times[index]?.push(await timeToShow(page))
  return times.map(middle)
}

const elementsOf = (page: Page) => page.locator('main *').count()

/** How often the page asks for something while a person does something else. */
async function countRequests(page: Page, isMeant: (request: Request) => boolean, act: () => PromiseLike<unknown>) {
  let count = 0
  const listen = (request: Request) => void (count += isMeant(request) ? 1 : 0)
  page.on('request', listen)
  await act()
  await page.waitForTimeout(3000)
  page.off('request', listen)
  return String(count)
}

export default bench(async ({ browser, address }) => {
  const few = await newStudio(browser, address, 50)
  const many = await newStudio(browser, address, 5000)
  const ratio = ([large = 0, small = 0]: number[]) => `${(large / small).toFixed(1)} ×`
  const pages = [many.page, few.page]
  const time = ratio(await timesToShow(pages))
  const elements = ratio(await Promise.all(pages.map(elementsOf)))
  const readsList = (request: Request) => request.url().includes('/projects_in_folder')
  const opensDesign = (request: Request) => request.method() === 'GET' && request.url().includes('/projects-api')
  return {
    'Time to show 5,000 projects, against 50 (at most 1.5)': time,
    'Elements for 5,000 projects, against 50 (at most 2)': elements,
    'Reloads of the list after one edit by a colleague (at most 2)': await countRequests(many.page, readsList, () =>
      many.colleague.from('workspace_design_projects').update({ name: 'Renamed' }).eq('name', 'Card 3'),
    ),
    'Reads of a design that is opened (1)': await countRequests(many.page, opensDesign, () =>
      many.page.getByText('Card 9', { exact: true }).click(),
    ),
  }
})
