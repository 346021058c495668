import type { Page } from '@playwright/test'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { backendItself, newVisitor } from '~/tools/testPeople'

const writer = sampleId('Jonas Lind')
const reader = sampleId('Maya Okafor')

async function newChannel(name: string, messages: number) {
  const client = backendItself()
  const id = sampleId(`Bench ${name}`)
  await client.from('chat_channels').insert({ id, workspace_id: halden, name, type: 'public' }).throwOnError()
  const member = { workspace_id: halden, channel_id: id, user_id: reader }
  await client.from('chat_channel_members').insert(member).throwOnError()
  const start = Date.now() - messages * 1000
  for (let from = 0; from < messages; from += 5000) {
    const rows = Array.from({ length: Math.min(5000, messages - from) }, (_, index) => ({
      workspace_id: halden,
      channel_id: id,
      user_id: writer,
      content: `Firing ${from + index} of ${name}`,
      created_at: new Date(start + (from + index) * 1000).toISOString(),
    }))
    // oxlint-disable-next-line no-await-in-loop -- more at once is more than a request may hold
    await client.from('chat_messages').insert(rows).throwOnError()
  }
}

/** From the click until the newest message stands there, the middle of several times. */
async function openingTime(page: Page, name: string): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < 7; round++) {
    await page.reload()
    await page.getByRole('link', { name }).waitFor()
    await page.waitForTimeout(1500)
    const before = await page.evaluate(() => performance.now())
    await page.getByRole('link', { name }).click()
    await page.getByText(`of ${name}`).last().waitFor()
    times.push((await page.evaluate(() => performance.now())) - before)
    await page.getByRole('link', { name: 'general' }).click()
  }
  return times.sort((one, other) => one - other)[3] ?? 0
}

/** One rare word, one in every message, and a long and a short one that nobody wrote: the middle of several times each, added up. */
async function searchTime(client: ReturnType<typeof newVisitor>): Promise<number> {
  let sum = 0
  for (const word of ['4711', 'firing', 'porcelain', 'zq']) {
    const times: number[] = []
    for (let round = 0; round < 7; round++) {
      const before = performance.now()
      // oxlint-disable-next-line no-await-in-loop -- one after the other is what is measured
      await client.rpc('search_chat_messages', { p_workspace_id: halden, p_words: [word] }).throwOnError()
      times.push(performance.now() - before)
    }
    sum += times.sort((one, other) => one - other)[3] ?? 0
  }
  return sum
}

export default bench(async ({ browser, address }) => {
  const maya = newVisitor()
  await maya.auth.signInWithPassword({ email: 'maya@halden.example', password: process.env.SAMPLE_PASSWORD ?? '' })
  await newChannel('small-kiln', 100)
  await newChannel('kiln-log', 5000)
  const few = await searchTime(maya)
  await newChannel('great-kiln', 100_000)
  const many = await searchTime(maya)
  const page = await browser.newPage({ baseURL: address })
  await signIn(page, 'maya', '/chat')
  const small = await openingTime(page, 'small-kiln')
  const great = await openingTime(page, 'great-kiln')
  await page.getByRole('link', { name: 'great-kiln' }).click()
  let most = 0
  for (let round = 0; round < 10; round++) {
    await page.getByRole('log').evaluate((list) => (list.scrollTop = 0))
    await page.waitForTimeout(300)
    most = Math.max(most, await page.locator('[data-message-id]').count())
  }
  await page.close()
  return {
    'Opening a channel with 100,000 messages, beside one with 100 (at most 1.5)': (great / small).toFixed(2),
    'Searching 105,000 messages, beside 5,000 (at most 5)': `${(many / few).toFixed(2)} (${Math.round(many)} ms)`,
    'Messages in the document after much scrolling (at most 80)': `${most}`,
  }
})
