import { mkdtemp, rm } from 'node:fs/promises'
import { connect, createServer, type AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, test, type Browser } from '@playwright/test'
import { halden } from '~/backend/server/samples/sample'
import { member } from '~/tools/testPeople'
import { newDesign } from './design'
import { signIn } from './signIn'
import { withFakeMedia } from './withFakeMedia'

type Server = { address: string; stop: () => Promise<void> }
type Postgres = { address: string; stop: () => Promise<void> }
type StartBackend = (folder: string, script?: string, settings?: Record<string, string>) => Promise<Server>
const tool = (name: string) => import(resolve(`tools/${name}.mjs`))

/** Leads to one server, and from then on to another one, as a balancer does. */
async function openBalancer(first: Server) {
  let server = first
  const balancer = createServer((socket) => {
    const way = connect(Number(new URL(server.address).port), '127.0.0.1')
    socket.pipe(way).pipe(socket)
    for (const end of [socket, way]) end.on('error', () => [socket, way].forEach((each) => each.destroy()))
  })
  await new Promise<void>((done) => balancer.listen(0, '127.0.0.1', done))
  return {
    address: `http://127.0.0.1:${(balancer.address() as AddressInfo).port}`,
    leadTo: (next: Server) => void (server = next),
    stop: () => balancer.close(),
  }
}

const pageAt = async (browser: Browser, baseURL: string) =>
  (await browser.newContext({ baseURL, timezoneId: 'Europe/Oslo', permissions: ['microphone'] })).newPage()

test.use({
  launchOptions: withFakeMedia,
})

test('people at two servers see each other work, and go on at the other one when theirs is stopped', async ({
  browser,
}) => {
  test.setTimeout(300_000)
  const postgres: Postgres | undefined = await (await tool('runPostgres')).runPostgres()
  test.skip(!postgres, 'No PostgreSQL is installed here')
  if (!postgres) return
  const folder = await mkdtemp(join(tmpdir(), 'zorvex-shared-'))
  const startBackend: StartBackend = (await tool('startBackend')).startBackend
  const start = (more = {}) => startBackend(folder, undefined, { DATABASE_URL: postgres.address, ...more })
  const first = await start({ PROCESSES: '2' })
  const second = await start()
  const balancer = await openBalancer(second)
  const usual = process.env.TEST_BACKEND
  process.env.TEST_BACKEND = first.address
  try {
    const [aiko, jonas] = [await pageAt(browser, first.address), await pageAt(browser, balancer.address)]
    const address = await newDesign([
      { x: 100, y: 100, width: 500, height: 48, type: 'text', text: 'Pine glaze', fontSize: 40, fill: '#33483f' },
    ])
    await Promise.all([signIn(aiko, 'aiko', address), signIn(jonas, 'jonas', address)])
    await expect(aiko.getByRole('img', { name: 'Jonas Lind' })).toBeVisible()
    await expect(jonas.getByRole('img', { name: 'Aiko Maeda' })).toBeVisible()
    await jonas.locator('[data-element-id="box-1"]').dblclick()
    await jonas.keyboard.press('End')
    await jonas.keyboard.type(' for bowls')
    await expect(aiko.locator('[data-element-id="box-1"]')).toHaveText('Pine glaze for bowls')

    // What changes at one server before a page at the other one listens shows there as well.
    const colleague = await member('jonas')
    await jonas.goto('/customers/companies')
    await expect(jonas.getByRole('row').nth(1)).toBeVisible()
    const company = { workspace_id: halden, name: `Studio ${crypto.randomUUID()}` }
    await colleague.from('hub_companies').insert(company).throwOnError()
    await expect(jonas.getByRole('row', { name: company.name })).toBeVisible()

    await Promise.all([aiko.goto('/chat'), jonas.goto('/chat')])
    const write = async (text: string) => {
      await jonas.getByRole('textbox', { name: /^Message / }).click()
      await jonas.keyboard.type(text)
      await jonas.keyboard.press('Enter')
      await expect(aiko.getByRole('log', { name: 'Messages' }).first().getByText(text)).toHaveCount(1)
    }
    await write('The kiln is free')

    // Sound finds its way between the two servers.
    await aiko.getByRole('button', { name: 'Start a huddle' }).click()
    const sound = jonas.waitForResponse(
      async (answer) =>
        answer.url().endsWith('/cloudflare-media-proxy') &&
        (await answer.text()).includes('"requiresImmediateRenegotiation":true'),
    )
    await jonas.getByRole('button', { name: /join them$/ }).click()
    await sound
    await jonas.getByRole('button', { name: 'Leave', exact: true }).click()

    balancer.leadTo(first)
    await second.stop()
    await write('Mine at noon')
    await expect(jonas.getByRole('log', { name: 'Messages' }).first().getByText('Mine at noon')).toHaveCount(1)
  } finally {
    process.env.TEST_BACKEND = usual
    balancer.stop()
    await Promise.all([first.stop(), second.stop()])
    await postgres.stop()
    await rm(folder, { recursive: true, force: true })
  }
})
