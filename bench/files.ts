import { mkdtempSync, readFileSync, rmSync, truncateSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Page } from '@playwright/test'
import { newOwner } from '~/e2e/people'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

/** A workspace with so many files in folders of a hundred, and how long one of these takes to read. */
async function folderTime(count: number): Promise<number> {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const folders = Array.from({ length: count / 100 }, (_, index) => ({
    id: crypto.randomUUID(),
    workspace_id,
    name: `Shoot ${index}`,
  }))
  await backendItself().from('folders').insert(folders).throwOnError()
  for (let first = 0; first < count; first += 5000) {
    const rows = Array.from({ length: Math.min(5000, count - first) }, (_, index) => ({
      workspace_id,
      folder_id: folders[(first + index) % folders.length]!.id,
      name: `Photo ${first + index}`,
      type: 'image',
    }))
    await backendItself().from('assets').insert(rows).throwOnError()
  }
  const times: number[] = []
  for (let round = 0; round < 30; round++) {
    const start = performance.now()
    const p_folder_id = folders[round % folders.length]!.id
    await people.owner.client
      .rpc('get_paginated_assets', { p_workspace_id: workspace_id, p_folder_id, p_limit: 100 })
      .throwOnError()
    times.push(performance.now() - start)
  }
  return times.toSorted((left, right) => left - right)[15]!
}

/** How much longer a page of files takes to read once 50 of 2,000 folders are for groups in which the reader is not. */
async function limitsRatio(): Promise<number> {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const folders = Array.from({ length: 2000 }, (_, index) => ({
    id: crypto.randomUUID(),
    workspace_id,
    name: `Folder ${index}`,
    user_id: people.owner.userId,
  }))
  await backendItself().from('folders').insert(folders).throwOnError()
  const files = Array.from({ length: 5000 }, (_, index) => ({
    workspace_id,
    folder_id: index < 200 ? folders[1999]!.id : folders[index % 2000]!.id,
    name: `Photo ${index}`,
  }))
  await backendItself().from('assets').insert(files).throwOnError()
  const asked = { p_workspace_id: workspace_id, p_folder_id: folders[1999]!.id, p_limit: 100 }
  const middle = async () => {
    const times: number[] = []
    for (let round = 0; round < 60; round++) {
      const start = performance.now()
      await people.editor.client.rpc('get_paginated_assets', asked).throwOnError()
      times.push(performance.now() - start)
    }
    return times.toSorted((left, right) => left - right)[30]!
  }
  const before = await middle()
  const restrictions = { visible_to_groups: [crypto.randomUUID()] }
  const limited = folders.slice(0, 50).map(({ id }) => id)
  await backendItself().from('folders').update({ restrictions }).in('id', limited).throwOnError()
  return (await middle()) / before
}

async function upload(page: Page, files: string[] | { name: string; mimeType: string; buffer: Buffer }[]) {
  const asking = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Upload', exact: true }).first().click()
  await (await asking).setFiles(files)
}

/** How long so many small files take until all of them are stored. */
async function uploadTime(page: Page, count: number): Promise<number> {
  const text = (index: number) => `Cup ${index} of ${count}\n${crypto.randomUUID()}`
  const files = Array.from({ length: count }, (_, index) => ({
    name: `cup-${index}.txt`,
    mimeType: 'text/plain',
    buffer: Buffer.from(text(index)),
  }))
  await upload(page, files)
  const start = performance.now()
  await page.getByText(`${count} files uploaded`).waitFor({ timeout: 300_000 })
  const time = performance.now() - start
  await page.getByRole('region', { name: 'Uploads' }).waitFor({ state: 'hidden' })
  return time
}

/** How much more memory the pages take while they read a film of a gigabyte. */
async function filmMemory(browser: Browser, page: Page): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), 'film-'))
  const film = join(folder, 'film.mp4')
  writeFileSync(film, crypto.randomUUID())
  truncateSync(film, 1024 ** 3)
  const session = await browser.newBrowserCDPSession()
  const used = async () => {
    const { processInfo } = await session.send('SystemInfo.getProcessInfo')
    const sizes = processInfo
      .filter(({ type }) => type === 'renderer')
      .map(({ id }) => Number(/RssAnon:\s+(\d+)/.exec(readFileSync(`/proc/${id}/status`, 'utf8'))?.[1] ?? 0))
    return sizes.reduce((sum, size) => sum + size, 0) / 1024
  }
  let isRead = false
  // Read to its end, the film need not be stored.
  await page.route('**/rpc/check_duplicate_asset_v2', (route) => {
    isRead = true
    return route.abort()
  })
  await page.route('**/storage/v1/object/assets/**', (route) => route.abort())
  const before = await used()
  let most = before
  await upload(page, [film])
  while (!isRead) {
    await page.waitForTimeout(100)
    most = Math.max(most, await used())
  }
  rmSync(folder, { recursive: true })
  return most - before
}

export default bench(async ({ browser, address }) => {
  const ratio = (await folderTime(50_000)) / (await folderTime(500))
  const limits = await limitsRatio()
  const page = await browser.newPage({ baseURL: address })
  const { email } = await newOwner(page.request, 'Many files')
  await signIn(page, email, '/brand/dam/files/workspace')
  const few = await uploadTime(page, 100)
  const many = await uploadTime(page, 1000)

  // A browser that has seen none of them.
  const fresh = await browser.newPage({ baseURL: address })
  let signings = 0
  let largest = 0
  fresh.on('request', (request) => (signings += request.url().endsWith('generate-signed-urls-batch') ? 1 : 0))
  fresh.on('response', async (response) => {
    if (!response.url().includes('/object/sign/assets/')) return
    const body = await response.body().catch(() => undefined)
    largest = Math.max(largest, body?.length ?? 0)
  })
  await signIn(fresh, email, '/brand/dam/files/workspace')
  await fresh.locator('[data-file] img').first().waitFor()
  await fresh.waitForTimeout(1000)
  const firstSignings = signings
  let most = 0
  for (let round = 0; round < 12; round++) {
    await fresh.locator('[data-file]').last().scrollIntoViewIfNeeded()
    await fresh.waitForTimeout(300)
    most = Math.max(most, await fresh.locator('[data-file]').count())
  }
  await fresh.close()
  const memory = await filmMemory(browser, page)
  await page.close()
  return {
    'A folder of files, 50,000 in the workspace against 500 (at most 2)': `${ratio.toFixed(1)} ×`,
    'The same with 50 of 2,000 folders for other groups, against none (at most 1.5)': `${limits.toFixed(1)} ×`,
    'Storing 1,000 small files against 100 (at most 12)': `${(many / few).toFixed(1)} ×`,
    'Tiles in the document, of a folder with 1,100 files (at most 150)': `${most}`,
    'Requests for the pictures of the first hundred tiles (at most 1)': `${firstSignings}`,
    'Largest picture of a tile (at most 30 kB)': `${Math.round(largest / 1000)} kB`,
    'More memory while a film of 1 GB is read (at most 50 MB)': `${Math.round(memory)} MB`,
  }
})
