import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { applySchema, readSchema } from '~/backend/server/database/applySchema'
import { service, type Database } from '~/backend/server/database/database'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngine } from '~/backend/server/database/engine'
import { newDatabase } from '~/backend/server/database/testDatabase'
import { person, signUp, type Company } from '~/backend/server/strangers/company'

type Preparing = { copyPreparedData: (folder: string) => Promise<void> }

let folder = ''
let database: Database
const company = person('8')
const stranger = person('9')

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'forgotten-'))
  if (process.env.DATABASE_URL) {
    database = await newDatabase()
    await applySchema(
      database,
      await readSchema('backend/schema', await readFile('backend/server/database/platform.sql', 'utf8')),
    )
  } else {
    const { copyPreparedData }: Preparing = await import(resolve('tools/preparedData.mjs'))
    await copyPreparedData(folder)
    database = await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  }
}, 120_000)
afterAll(async () => {
  await database.close()
  await rm(folder, { recursive: true })
})

/** What goes on until it has ended. */
const stillOpen = [
  'internal.search_entries 1',
  'public.epos_orders 1',
  'public.epos_reservations 1',
  'public.events 1',
  'public.hub_bookings 1',
  'public.hub_calendar_events 1',
  'public.hub_marketing_consents 1',
  'public.hub_support_tickets 1',
  'public.support_ticket_events 2',
]

const forgotten = '11111111-1111-4111-8111-111111111111'
const relative = '22222222-2222-4222-8222-222222222222'
/** What a customer leaves in a company, and where. */
const traces = (place: string, id: string) => {
  const [name, mail, phone] = [`'Wilma Quarz'`, `'Wilma@quarz.example'`, `'+4740012345'`]
  const own = `workspace_id, contact_id`
  const values = `'${place}', '${id}'`
  return `
    insert into hub_contacts (id, workspace_id, first_name, last_name, email, phone, notes) values ('${id}', '${place}', 'Wilma', 'Quarz', ${mail}, '400 12 345', 'Left-handed');
    insert into hub_support_tickets (${own}, subject, description, status, customer_name, customer_email, custom_fields)
      select ${values}, 'Cup of Wilma Quarz', 'Broken', status, ${name}, ${mail}, '{"order": "for Wilma Quarz"}' from unnest('{open,resolved}'::text[]) status;
    insert into support_ticket_events (ticket_id, event_type, payload)
      select id, kind, '{"to": "wilma@quarz.example", "body_text": "Dear Wilma Quarz"}' from hub_support_tickets t, unnest('{reply,customer_message}'::text[]) kind
      where t.workspace_id = '${place}';
    insert into support_inbound_emails (workspace_id, message_id_header, from_name, from_address, body_text) values ('${place}', '<1>', ${name}, ${mail}, 'Hello');
    with form as (insert into hub_contact_forms (workspace_id, name) values ('${place}', 'Ask') returning id)
      insert into hub_form_submissions (form_id, version_number, sender_name, sender_email, data) select id, 1, ${name}, ${mail}, '{"words": "I am Wilma Quarz"}' from form;
    with bot as (insert into ai_bots (workspace_id, name) values ('${place}', 'Guide') returning id)
      insert into ai_bot_visitors (bot_id, visitor_id, contact_name, contact_email) select id, 'a', ${name}, ${mail} from bot;
    insert into hub_communication_logs (workspace_id, type, direction, from_number, transcript) values
      ('${place}', 'webchat', 'inbound', ${mail}, 'Visitor: I am Wilma Quarz'), ('${place}', 'call', 'inbound', ${phone}, null);
    insert into hub_sales_intake (workspace_id, message_id_header, from_name, from_address, body_text) values ('${place}', '<2>', ${name}, ${mail}, 'Cups?');
    insert into hub_deals (workspace_id, name, contact_id, description) values ('${place}', 'Website: Wilma Quarz', '${id}', 'Write to wilma@quarz.example');
    insert into mail_contacts (workspace_id, name, email) values ('${place}', ${name}, ${mail});
    insert into hub_bookings (${own}, guest_name, guest_email, start_time, end_time, status)
      values (${values}, ${name}, ${mail}, now() - interval '2 days', now() - interval '1 day', 'confirmed'), (${values}, ${name}, ${mail}, now(), now() + interval '1 day', 'confirmed');
    with venue as (insert into epos_venues (workspace_id, name) values ('${place}', 'Bar') returning id),
      buyer as (insert into epos_customers (venue_id, workspace_id, name, email, phone, contact_id, loyalty_points)
        select id, '${place}', ${name}, ${mail}, ${phone}, '${id}', 20 from venue returning id, venue_id),
      bought as (insert into epos_orders (venue_id, workspace_id, order_number, currency, customer_id, customer_name, customer_phone, status)
        select venue_id, '${place}', place, 'EUR', id, ${name}, ${phone}, status from buyer, unnest('{cancelled,pending}'::text[]) with ordinality s (status, place)),
      queue as (insert into epos_queue_entries (venue_id, workspace_id, day, number, guest_name, phone, party_size)
        select id, '${place}', '2026-01-01', 1, ${name}, ${phone}, 2 from venue)
      insert into epos_reservations (venue_id, workspace_id, guest_name, phone, reservation_date, reservation_time, party_size)
        select id, '${place}', ${name}, ${phone}, day, '19:00', 2 from venue, unnest(array['2026-01-01'::date, current_date + 3]) day;
    with letter as (insert into hub_email_campaigns (workspace_id, name) values ('${place}', 'News') returning id)
      insert into hub_campaign_recipients (campaign_id, contact_id, email, full_name) select id, '${id}', lower(${mail}), ${name} from letter;
    insert into hub_marketing_consents (workspace_id, email, status) values ('${place}', lower(${mail}), 'unsubscribed');
    insert into erp_sales_orders (workspace_id, customer_contact_id, customer_name, currency, order_date, status, shipping_address)
      values ('${place}', '${id}', ${name}, 'EUR', current_date, 'cancelled', 'Wilma Quarz, Oslo');
    insert into hub_tasks (workspace_id, related_contact_id, title) values ('${place}', '${id}', 'Call Wilma Quarz');
    with box as (insert into mail_mailboxes (workspace_id, email_address) values ('${place}', 'kiln-${place}@kiln.example') returning id)
      insert into mail_ea_actions (workspace_id, mailbox_id, kind, payload)
        select '${place}', id, 'crm_log_email', '{"contact_id": "${id}", "contact_name": "Wilma Quarz"}' from box;
    insert into mail_scheduling_sessions (workspace_id, title, first_day, invited) values ('${place}', 'Fair', '2026-01-05', array[${mail}, 'bo@kiln.example']);
    insert into notifications (workspace_id, user_id, title) values ('${place}', '${place}', 'Wilma Quarz wrote');`
}

/** Looks through all columns of all tables. */
const finder = `create or replace function where_is(place uuid, words text) returns table (found text) language plpgsql as $$
  declare t record;
  begin
    for t in select format('%I.%I', n.nspname, c.relname) as name, exists (
        select from pg_attribute where attrelid = c.oid and attname = 'workspace_id' and not attisdropped) as is_ours
      from pg_class c join pg_namespace n on n.oid = c.relnamespace
      where c.relkind = 'r' and n.nspname in ('public', 'internal', 'auth', 'storage') order by 1
    loop
      return query execute format('select %L || count(*) from %s r where r::text ~* $2 and %s having count(*) > 0',
        t.name || ' ', t.name, case when t.is_ours then 'workspace_id = $1' else 'strpos(r::text, $1::text) > 0' end) using place, words;
    end loop;
  end $$`

/** In which tables of a company something of a person stands, and how often. */
async function found({ id }: Company, words = 'wilma|quarz|40012345|400 12 345'): Promise<string[]> {
  const rows = await database.query<{ found: string }>('select found from where_is($1, $2)', [id, words])
  return rows.map((row) => row.found)
}

const begin = (one: Company, id: string) =>
  database.script(`
    insert into profiles (user_id, email) values ('${one.id}', '${one.id}@kiln.example') on conflict do nothing;
    insert into workspaces (id, name) values ('${one.id}', 'Kiln');
    insert into memberships (workspace_id, user_id, role) values ('${one.id}', '${one.id}', 'owner');
    ${traces(one.id, id)}`)

it('finds a forgotten customer in papers alone, once all has ended, and everybody else where they were', async () => {
  await database.transaction(service, async (sql) => {
    await signUp(sql, company)
    await signUp(sql, stranger)
  })
  await database.script(finder)
  await begin(company, forgotten)
  await begin(stranger, relative)
  const before = await found(stranger)
  await database.transaction(company.owner, (sql) => sql.query('select * from erase_contacts($1)', [[forgotten]]))
  expect(await found(company)).toEqual(stillOpen)
  await database.script(`
    update hub_support_tickets set status = 'resolved' where workspace_id = '${company.id}';
    update hub_bookings set end_time = now() - interval '1 minute' where workspace_id = '${company.id}';
    update epos_orders set status = 'cancelled' where workspace_id = '${company.id}';
    update epos_reservations set status = 'completed' where workspace_id = '${company.id}';
    select internal.forget_ended();`)
  expect(await found(company)).toEqual(['public.hub_marketing_consents 1'])
  expect(await found(stranger)).toEqual(before)
}, 120_000)

it('leaves to others what they have as well, and names who was billed on the invoice alone', async () => {
  const [billed, brother] = ['33333333-3333-4333-8333-333333333333', '44444444-4444-4444-8444-444444444444']
  const place = company.id
  await database.script(`
    insert into hub_contacts (id, workspace_id, first_name, last_name, email, phone) values
      ('${billed}', '${place}', 'Runa', 'Sten', 'runa@sten.example', '+4740099999'),
      ('${brother}', '${place}', 'Odd', 'Sten', 'odd@sten.example', '400 99 999');
    insert into hub_communication_logs (workspace_id, contact_id, type, direction, from_number) values ('${place}', '${billed}', 'call', 'inbound', '+4740099999');
    with job as (insert into job_requisitions (workspace_id, title) values ('${place}', 'Potter') returning id)
      insert into candidates (workspace_id, requisition_id, first_name, last_name, email) select '${place}', id, 'Runa', 'Sten', 'runa@sten.example' from job;
    insert into mail_contacts (workspace_id, name, email) values ('${place}', 'Runa from the fair', 'runa@sten.example');
    insert into hub_support_tickets (workspace_id, subject, customer_name, customer_email, status) values ('${place}', 'Glaze', 'Runa Sten', 'runa@sten.example', 'closed');
    insert into invoices (workspace_id, contact_id, invoice_number, status) values ('${place}', '${billed}', 'INV-1', 'sent');`)
  await database.transaction(company.owner, (sql) => sql.query('select * from erase_contacts($1)', [[billed]]))
  // She has applied for a job, too, and stands in an address book under another name.
  expect(await found(company, 'runa')).toEqual([
    'public.activity_log 1',
    'public.candidates 1',
    'public.hub_business_timeline 1',
    'public.hub_contacts 1',
    'public.mail_contacts 1',
  ])
  const calls = `select contact_id from hub_communication_logs where workspace_id = $1 and other_number = '+4740099999'`
  expect(await database.query(calls, [place])).toEqual([{ contact_id: brother }])
})
