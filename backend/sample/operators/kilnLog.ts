/*
 * Sets up a companion app with its own schema, `kiln_log`, and registers it on the platform.
 * `rows` enters the app in the registry and links its slug to the schema. `makeApp` then creates
 * the tables, turns on row level security, adds the policies and inserts the first people and a
 * studio. It does all this once: if the schema already holds a table, it leaves everything as it
 * is.
 */
import type { Sql } from '~/backend/server/database/database'
import { sample, sampleId } from '~/backend/server/samples/sample'

/**
 * The first three have a platform address but an id of their own here, made from "Kiln Log" and
 * the name. The address is thus what links them to their platform account, and one policy on
 * `people` looks them up by it.
 */
const people = [
  ['Maya Okafor', 'maya@halden.example'],
  ['Jonas Lind', 'jonas@halden.example'],
  ['Samir Haddad', 'samir@halden.example'],
  ['Old account', 'former@kiln-log.example'],
]

/**
 * Split at semicolons and run one by one, so no statement may hold a semicolon of its own. The
 * order matters: `firings` refers to `kilns`, and `notes` to `firings`. The defaults with
 * `auth.uid()` fill in the signed-in person when an insert leaves the owner out.
 */
const tables = `
  create table kiln_log.people (id uuid primary key, name text not null, email text not null);
  create table kiln_log.studios (id uuid primary key, name text not null);
  create table kiln_log.kilns (id uuid primary key default gen_random_uuid(), name text not null, owner_id uuid default auth.uid());
  create table kiln_log.firings (id uuid primary key default gen_random_uuid(), kiln_id uuid references kiln_log.kilns,
    degrees int not null, fired_by uuid default auth.uid(), created_at timestamptz not null default now());
  create table kiln_log.notes (id uuid primary key default gen_random_uuid(), firing_id uuid references kiln_log.firings, text text not null,
    author_id uuid default auth.uid())`

/**
 * Used in a policy on `notes`. `firings` has no column `firing_id`, so the bare name means that of
 * the note being checked. Whoever fired the kiln may read the note, whoever wrote it.
 */
const ownFiring = 'exists (select from kiln_log.firings f where f.id = firing_id and f.fired_by = auth.uid())'

/** Table, name, command and condition. Two of them ask for the address in the token, too. */
const rules: [table: string, name: string, command: string, condition: string][] = [
  ['people', 'read oneself', 'select', 'id = auth.uid()'],
  ['people', 'change oneself', 'update', 'id = auth.uid()'],
  ['people', 'be found by address', 'select', `email = auth.jwt() ->> 'email' or id = auth.uid()`],
  ['studios', 'read studios', 'select', 'true'],
  ['kilns', 'read own kilns', 'select', 'owner_id = auth.uid()'],
  ['kilns', 'add own kilns', 'insert', 'owner_id = auth.uid()'],
  ['kilns', 'change own kilns', 'update', 'owner_id = auth.uid()'],
  ['kilns', 'remove own kilns', 'delete', 'owner_id = auth.uid()'],
  ['firings', 'read own firings', 'select', 'fired_by = auth.uid()'],
  ['firings', 'add own firings', 'insert', 'fired_by = auth.uid()'],
  ['firings', 'change while signed in', 'update', `fired_by = auth.uid() and auth.jwt() ->> 'email' is not null`],
  ['notes', 'read notes of own firings', 'select', ownFiring],
  ['notes', 'write notes', 'insert', 'author_id = auth.uid()'],
  ['notes', 'remove own notes', 'delete', 'author_id = auth.uid()'],
]

async function makeApp(sql: Sql): Promise<void> {
  await sql.query('create schema if not exists kiln_log')
  // Selects no columns, so a found table yields an empty object, which still counts as true.
  const [made] = await sql.query(`select from pg_tables where schemaname = 'kiln_log'`)
  // Later changes to `tables`, `rules` or `people` do not reach a database where the schema is
  // already filled.
  if (made) return
  // oxlint-disable-next-line no-await-in-loop -- each builds on the one before
  for (const statement of tables.split(';')) await sql.query(statement)
  // From here on, a signed-in person gets no rows except where a policy allows it, so a table
  // without policies would look empty.
  for (const table of ['people', 'studios', 'kilns', 'firings', 'notes'])
    // oxlint-disable-next-line no-await-in-loop
    await sql.query(`alter table kiln_log.${table} enable row level security`)
  for (const [table, name, command, condition] of rules) {
    // Postgres accepts only `with check` for an insert, as there is no old row to test. For an
    // update, `using` also checks the new row when no `with check` is given, so nobody can hand a
    // kiln to another owner.
    const kind = command === 'insert' ? 'with check' : 'using'
    // oxlint-disable-next-line no-await-in-loop
    await sql.query(
      `create policy "${name}" on kiln_log.${table} for ${command} to authenticated ${kind} (${condition})`,
    )
  }
  // The three arrays are unnested side by side, so they need the same order and length. All of
  // them come from `people`.
  await sql.query(
    'insert into kiln_log.people (id, name, email) select * from unnest($1::uuid[], $2::text[], $3::text[])',
    [
      people.map(([name]) => sampleId(`Kiln Log ${name}`)),
      people.map(([name]) => name),
      people.map(([, email]) => email),
    ],
  )
  // Names no columns, so it relies on `studios` having the id first and the name second.
  await sql.query(`insert into kiln_log.studios values ($1, 'Halden Ceramics')`, [sampleId('Kiln Log studio')])
}

/** A companion app with data of its own, whose rules know people by its own accounts. */
export default sample({
  // `schema_name` has to match the schema that `makeApp` creates, and the slug the id in the
  // registry.
  rows: () => ({
    app_registry: [
      {
        id: 'kiln-log',
        master_slug: 'kiln-log',
        name: 'Kiln Log',
        description: 'Firings and glazes, noted beside the kiln',
        icon: 'flame',
        category: 'Craft',
        status: 'online',
        is_onboarding_visible: false,
      },
    ],
    companion_apps: [{ slug: 'kiln-log', schema_name: 'kiln_log' }],
  }),
  afterwards: makeApp,
})
