import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { halden, sampleId } from '~/backend/server/samples/sample'
import type { Database } from './database/database'
import { openEmbeddedDatabase } from './database/embeddedDatabase'
import { openEngine } from './database/engine'
import { limits, spendToday, takeToday, together } from './limits'
import { FunctionProblem } from './functions/edgeFunction'
import { payToday } from './functions/payToday'
import { payMail } from './outbox/payMail'
import { takeText } from './outbox/takeText'

type Preparing = { copyPreparedData: (folder: string) => Promise<void> }
let database: Database
let company: string

beforeAll(async () => {
  const folder = await mkdtemp(join(tmpdir(), 'spending-'))
  const { copyPreparedData }: Preparing = await import(resolve('tools/preparedData.mjs'))
  await copyPreparedData(folder)
  database = await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  const made = `select provision_workspace($1, 'Kiln of Nadia', 'everything', '{"settings": {}}') as id`
  company = (await database.query<{ id: string }>(made, [sampleId('Nadia Rossi')]))[0]!.id
  return async () => {
    await database.close()
    await rm(folder, { recursive: true })
  }
}, 60_000)
afterEach(() => vi.unstubAllEnvs())

/** How often somebody gets through who tries so many times. */
async function countTaken(tries: number, take: (time: number) => Promise<unknown>): Promise<number> {
  let taken = 0
  for (let time = 0; time < tries; time++) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other, as they are counted
    if (await take(time).catch(() => false)) taken += 1
  }
  return taken
}

it('sends few texts at the platform’s cost before telephony is open, for whatever purpose, while others go on', async () => {
  vi.stubEnv('TEXTS_ADDRESS', 'https://texts.example')
  const text = (workspace: string) => async (time: number) => {
    await takeText(database, time % 2 ? 'codes' : 'shop', workspace, `+47 ${time}`)
    return true
  }
  expect(await countTaken(60, text(company))).toBe(30)
  expect(await countTaken(60, text(halden))).toBe(60)
  await database.query(`select set_flag_override('telephony', $1, true)`, [company])
  expect(await countTaken(600, text(company))).toBe(270)
}, 30_000)

it('lets a company that is new write to few strangers in our name, however many of them somebody makes', async () => {
  const made = `select provision_workspace($1, 'Kiln of Nadia, too', 'everything', '{"settings": {}}') as id`
  const [second] = await database.query<{ id: string }>(made, [sampleId('Nadia Rossi')])
  const { firstDay: most, newCompany } = limits.mailsInDay
  const mail = (time: number) => payMail(database, time % 2 ? company : second!.id)
  // Campaigns leave the last tenth to single mails.
  expect(await countTaken(most, () => payMail(database, company, true))).toBe(most * 0.9)
  expect(await countTaken(most + 10, mail)).toBe(most * 0.1)
  expect(await countTaken(most + 10, () => payMail(database, halden))).toBe(most + 10)
  const older = `update internal.company_makers set made_at = made_at - interval '2 days' where workspace_id = any ($1)`
  await database.query(older, [[company, second!.id]])
  expect(await countTaken(newCompany, mail)).toBe(newCompany - most)
  const invite = `
    insert into workspace_invitations (workspace_id, email, role, status)
    select $1, 'v' || n || '@out.example', 'viewer', 'pending' from generate_series(1, 20) n`
  await database.query(invite, [company])
  const [asked] = await database.query<{ left: number }>(
    `select (check_invite_rate_limit($1) ->> 'hourly_remaining')::int as left`,
    [second!.id],
  )
  expect(asked?.left).toBe(0)
}, 30_000)

it('lets all companies of one machine spend what one has, and all new ones what twenty have, of which operators hear', async () => {
  const wishes = `insert into super_admin_settings (user_id, notify_system_alerts) select user_id, true from platform_users
    where is_active limit 1 on conflict (user_id) do update set notify_system_alerts = true`
  await database.query(wishes)
  const begin = async (machine: string) => {
    const [made] = await database.query<{ id: string }>(
      `insert into internal.company_makers (workspace_id, made_by, account)
       select id, gen_random_uuid(), id from gen_random_uuid() id returning workspace_id as id`,
    )
    await database.query('select internal.note_machine($1, $2)', [made!.id, machine])
    return made!.id
  }
  const most = limits.webinarsInDay.company
  const take = (id: string, part = 1) => spendToday(database, 'webinarsInDay', id, part * most, most)
  const own = [await begin('a'), await begin('a'), await begin('a')]
  expect(await countTaken(3, (time) => take(own[time]!, 0.5))).toBe(2)
  await expect(payToday(database, 'webinarsInDay', own[2]!, new FunctionProblem(429, 'Used up'))).rejects.toThrow(
    /share/,
  )
  await database.query(`select set_flag_override('telephony', $1, true)`, [own[2]])
  expect(await take(own[2]!)).toBe(true)
  expect(await countTaken(30, async (time) => take(await begin(`b${time}`)))).toBe(together.newCompanies - 1)
  const told = await database.query(
    `select from internal.jobs where name = 'tell-operators' and payload ->> 'title' ~ 'New companies'`,
  )
  expect(told).toHaveLength(1)
  expect(await take(halden)).toBe(true)
})

it('asks the AI provider for no more than a day has, also where an answer took more than was expected', async () => {
  vi.stubEnv('AI_GATEWAY_URL', 'https://ai.example')
  const [own, other] = [company, halden].map((workspace) => providerFor(workspace, database)!)
  const tenth = limits.aiInDay.company / 10
  const ask = (provider = own!) => provider.spend(tenth).then(() => true)
  expect(await countTaken(5, () => ask())).toBe(5)
  own!.settle?.(4 * tenth)
  await vi.waitFor(async () => {
    const [day] = await database.query(`select internal.spent_today('aiInDay', $1) as spent`, [company])
    expect(Number(day?.spent)).toBe(9 * tenth)
  })
  expect(await countTaken(15, () => ask())).toBe(1)
  expect(await ask(other)).toBe(true)
})

it('answers strangers by AI with half of a day at most, so that they take it from nobody who works there', async () => {
  vi.stubEnv('AI_GATEWAY_URL', 'https://ai.example')
  const own = (
    await database.query<{ id: string }>('insert into workspaces (name) values ($1) returning id', ['Clay'])
  )[0]!.id
  const [ofStrangers, ofPeople] = [true, false].map((isByStranger) =>
    providerFor(own, database, undefined, { isByStranger }),
  )
  const ask = (provider: typeof ofPeople) => () => provider!.spend(limits.aiInDay.company / 10).then(() => true)
  expect(await countTaken(10, ask(ofStrangers))).toBe(5)
  expect(await countTaken(10, ask(ofPeople))).toBe(5)
})

it('counts what other services are paid for by the piece', async () => {
  const most = limits.noteTakersInDay.company
  expect(await countTaken(2 * most, () => takeToday(database, 'noteTakersInDay', company))).toBe(most)
  expect(await takeToday(database, 'noteTakersInDay', halden)).toBe(true)
})
