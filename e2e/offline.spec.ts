import { expect, test, type Page } from '@playwright/test'
import { rolldown } from 'rolldown'
import type { RowWrite } from '~/packages/core/offline/queuedWrite'
import { signIn } from './signIn'

type Queue = { writeRow: (write: RowWrite) => Promise<string> }

/** The write queue as a screen uses it, in the page: it keeps its changes in the browser's own database. */
async function writeInPage(page: Page, write: RowWrite): Promise<string> {
  const bundle = await rolldown({
    input: 'packages/core/offline/writeQueue.ts',
    tsconfig: './tsconfig.json',
    transform: { define: { 'import.meta.env': '{}' } },
  })
  const { output } = await bundle.generate({ format: 'iife', name: 'queue' })
  await page.evaluate(`${output[0].code}; window.testQueue = queue`)
  return page.evaluate((row) => (window as unknown as { testQueue: Queue }).testQueue.writeRow(row), write)
}

async function changeJob(page: Page, from: string, to: string): Promise<string> {
  const person = await page.evaluate(() => JSON.parse(localStorage.getItem('omnar_session') ?? '{}').user_id)
  return writeInPage(page, {
    kind: 'update',
    resource: 'profiles',
    label: `Job title ${to}`,
    key: { column: 'user_id', value: person },
    values: { job_title: to },
    replaced: { job_title: from },
  })
}

test('a change made without a connection outlives the page and is sent once', async ({ page, context }) => {
  await signIn(page, 'maya', '/settings/offline')
  await context.setOffline(true)
  await expect(page.getByText("You're offline — changes will sync when you reconnect")).toBeVisible()
  expect(await changeJob(page, 'Founder', 'Founder and wood')).toBe('queued')
  await expect(page.getByText("You're offline — 1 change(s) queued")).toBeVisible()
  await expect(page.getByText('Job title Founder and wood')).toBeVisible()

  await page.close()
  await context.setOffline(false)
  const changes: string[] = []
  context.on('request', (request) => {
    if (request.method() === 'PATCH') changes.push(request.url())
  })
  const tabs = [await context.newPage(), await context.newPage()]
  await Promise.all(tabs.map((tab) => tab.goto('/settings/team')))
  for (const tab of tabs) await expect(tab.getByText('Founder and wood')).toBeVisible()
  expect(changes).toHaveLength(1)
})

test('a change that was refused is named, and goes through when the person insists', async ({ page, context }) => {
  await signIn(page, 'tomas', '/settings/offline')
  await context.setOffline(true)
  await changeJob(page, 'what nobody wrote', 'Kilns and salt')
  await context.setOffline(false)
  const refused = page.getByRole('region', { name: 'Refused changes' })
  await expect(refused.getByText('Job title Kilns and salt')).toBeVisible()
  await expect(page.getByRole('link', { name: /1 refused/ })).toBeVisible()
  await refused.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('All changes synced')).toBeVisible()
  await expect(refused).toBeHidden()
})

test('what the server left unanswered goes on when it is back, without a reload', async ({ page }) => {
  await signIn(page, 'maya', '/settings/offline')
  const download = page.getByRole('button', { name: 'Download workspace' })
  await expect(download).toBeVisible()
  const backend = /\/(rest|functions)\/v1\//
  await page.route(backend, (route) => route.abort())
  await download.click()
  const notice = page.getByText("You're offline — changes will sync when you reconnect")
  await expect(notice).toBeVisible()
  await page.unroute(backend)
  await expect(page.getByText('Workspace downloaded for offline use.')).toBeVisible({ timeout: 15_000 })
  await expect(notice).toBeHidden()
})
