import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, it } from 'vitest'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngine } from '~/backend/server/database/engine'

type Preparing = { copyPreparedData: (folder: string) => Promise<void> }

/** What a job works for, as it waits, and what is left of it. */
const cases = [
  [
    'read-inbox-item',
    'item_id',
    'finance_inbox_items',
    { file_path: 'a', file_name: 'a', content_hash: 'a' },
    'needs_info',
  ],
  ['send-envelope', 'id', 'inkvalor_envelopes', { name: 'Lease', status: 'scheduled' }, 'draft'],
  [
    'send-campaign',
    'campaign_id',
    'hub_email_campaigns',
    { name: 'Spring', subject: 'Spring', status: 'sending' },
    'paused',
  ],
  ['run-automation', 'run_id', 'flow_automation_runs', { status: 'running' }, 'failed'],
  ['hand-over-print-order', 'id', 'print_orders', { status: 'pending' }, 'failed'],
] as const

it('leaves nothing on its way once the server has given it up', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'given-up-'))
  const { copyPreparedData }: Preparing = await import(resolve('tools/preparedData.mjs'))
  await copyPreparedData(folder)
  const database = await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  for (const [job, name, table, values, left] of cases) {
    const id = crypto.randomUUID()
    const columns = ['id', 'workspace_id', ...Object.keys(values)].join()
    // oxlint-disable-next-line no-await-in-loop
    await database.query(
      `insert into ${table} (${columns}) select ${columns} from jsonb_populate_record(null::${table},
         $1::jsonb || jsonb_build_object('id', $2::text, 'workspace_id', (select id from workspaces order by created_at limit 1)))`,
      [JSON.stringify(values), id],
    )
    // oxlint-disable-next-line no-await-in-loop
    await database.query('select internal.run_later($1, jsonb_build_object($2::text, $3::text))', [job, name, id])
    // oxlint-disable-next-line no-await-in-loop
    await database.query(`update internal.jobs set run_at = 'infinity' where payload ->> $1 = $2`, [name, id])
    // oxlint-disable-next-line no-await-in-loop
    expect([job, await database.query(`select status from ${table} where id = $1`, [id])]).toEqual([
      job,
      [{ status: left }],
    ])
  }
  for (const [job, name, table] of [
    ['refund-website-order', 'id', 'storefront_orders'],
    ['send-recurring-invoice', 'invoice_id', 'invoices'],
    ['send-report', 'schedule_id', 'report_schedules'],
  ] as const) {
    // oxlint-disable-next-line no-await-in-loop
    await database.query(
      `select internal.run_later($1, jsonb_build_object($2::text, coalesce((select id from ${table} limit 1), gen_random_uuid())))`,
      [job, name],
    )
    // oxlint-disable-next-line no-await-in-loop
    await database.query(`update internal.jobs set run_at = 'infinity' where name = $1`, [job])
  }
  const bought = await database.query(
    `insert into domain_purchases (workspace_id, domain, status, price_cents, currency)
      select id, 'lost.example', 'processing', 1400, 'EUR' from workspaces limit 1 returning id::text`,
  )
  await database.query(`select internal.run_later('settle-domain-purchase', $1)`, [JSON.stringify(bought[0])])
  await database.query(`update internal.jobs set run_at = 'infinity' where name = 'settle-domain-purchase'`)
  expect(
    await database.query(`select payload ->> 'id' as id from internal.jobs where name = 'refund-domain-purchase'`),
  ).toEqual(bought)
  await database.close()
  await rm(folder, { recursive: true })
}, 60_000)
