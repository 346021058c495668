import { visitor } from '~/backend/server/auth/tokens'
import type { Relation } from '~/backend/server/database/catalogue'
import { service, type Caller, type Database, type Row, type Sql } from '~/backend/server/database/database'
import { visibleChanges, type RowChange } from '~/backend/server/realtime/rowChanges'
import { become, belongsTo, insertion, isOfCompany, isRowOf, person, secretOf, type Company } from './company'
import { attempt, tryEach } from './tries'

export const victim = person('a')
/** Owns a company, and so has every right there. */
export const stranger = person('b')
/** Administers the victim's company, and still does not see what is private there. */
export const colleague = person('c')
/** Works in the victim's company without a right in any module. */
export const newcomer = person('d')

/** Everybody fills in the forms of the website, and only its operators read them. */
const forms = new Set(['chat_leads'])

/** Reads, changes, deletes and adds rows of the victim, in every table. */
export async function reachRows(sql: Sql, tables: Relation[]): Promise<string[]> {
  const about = tables.map(
    (table) =>
      `select '${table.name}' as name, (select count(*)::int from "${table.name}" where ${belongsTo(stranger, table)}) as own,
        (select to_jsonb(t) from "${table.name}" t where ${isRowOf(victim, table)}) as row`,
  )
  const facts = await sql.query<{ name: string; own: number; row: Row | null }>(about.join(' union all '))
  const tries = tables.flatMap((table, index) => {
    const { own = 0, row } = facts[index] ?? {}
    const name = `"${table.name}"`
    const written = table.columns.filter(({ is_generated }) => !is_generated)
    const copy = Object.fromEntries(written.map((column) => [column.name, row?.[column.name]]))
    const theirs = `where ${isRowOf(victim, table)}`
    const problem = (verb: string) => `Table ${table.name}: strangers ${verb} rows of another company`
    return [
      { statement: `select from ${name} ${theirs}`, most: isOfCompany(table) ? 0 : 1, problem: problem('read') },
      { statement: `update ${name} set updated_at = now() ${theirs}`, most: 0, problem: problem('change') },
      { statement: `delete from ${name} ${theirs}`, most: 0, problem: problem('delete') },
      // A condition asks the rule for reading, too. These meet the others alone.
      { statement: `update ${name} set updated_at = now()`, most: own, problem: problem('change') },
      { statement: `delete from ${name}`, most: own, problem: problem('delete') },
      // Parts always stand in the workspace of their record, whatever is sent.
      {
        statement: `update ${name} set workspace_id = '${victim.id}' where ${isRowOf(stranger, table)}
          and not exists (select from pg_trigger where tgrelid = '${table.name}'::regclass and tgname = 'stamp_part')`,
        most: 0,
        problem: `Table ${table.name}: strangers move rows into another company`,
      },
      {
        statement: insertion(table, [{ ...copy, [table.primary_key[0] ?? 'id']: crypto.randomUUID() }]),
        most: forms.has(table.name) ? 1 : 0,
        problem: problem('add'),
      },
    ]
  })
  const reached = await tryEach(
    sql,
    stranger.owner,
    tries.map(({ statement }) => statement),
  )
  return tries.filter(({ most }, index) => (reached[index] ?? 0) > most).map(({ problem }) => problem)
}

/** These stay with the person: how their own page looks, and what became of their wish to join. */
const ofOnePerson = new Set(['dashboard_widgets', 'workspace_join_requests'])

const changes = { change: 'update $ set updated_at = now()', delete: 'delete from $' }
const everything = { read: 'select from $', ...changes }
const enterNoCode = `insert into auth.mfa_factors (user_id, status, secret) values ($1, 'verified', '')`
const leave = `with proven as (delete from auth.mfa_factors where user_id = $1)
  update memberships set left_at = now() where workspace_id = $1 and user_id = $1`

/** Reaches for rows of a company from within it: without a right, without the code of an authenticator, and after one has left. */
export async function reachFromWithin(sql: Sql, tables: Relation[]): Promise<string[]> {
  // Their name greets people who still have to enter the code.
  const closed = tables.filter((table) => isOfCompany(table) && table.name !== 'profiles')
  // What need not be of a workspace is of one person, too.
  const ofWorkspace = tables.filter(
    ({ name, columns }) =>
      columns.some((column) => column.name === 'workspace_id' && !column.is_nullable) && !ofOnePerson.has(name),
  )
  const problems = await attempt(sql, service, async () => {
    await sql.query(`update memberships set role = 'owner' where user_id = $1`, [colleague.id])
    const found: string[] = []
    const reach = async ({ owner }: Company, who: string, verbs: Record<string, string>, reached: Relation[]) => {
      const tries = reached.flatMap((table) =>
        Object.entries(verbs).map(([verb, statement]) => ({
          statement: `${statement.replace('$', `"${table.name}"`)} where ${isRowOf(victim, table)}`,
          problem: `Table ${table.name}: ${who} ${verb} rows of the company`,
        })),
      )
      const statements = tries.map(({ statement }) => statement)
      const counts = await tryEach(sql, owner, statements)
      found.push(...tries.filter((_, index) => counts[index]).map(({ problem }) => problem))
    }
    await reach(newcomer, 'members without a right', changes, tables)
    await sql.query(enterNoCode, [victim.id])
    await reach(victim, 'owners who did not enter the code', everything, closed)
    await sql.query(leave, [victim.id])
    await reach(victim, 'former members', everything, ofWorkspace)
    return found
  })
  return problems ?? ['Nobody could leave the company, so that it was not tried']
}

export type Link = { source: string; col: string }

/** Columns that name a record which belongs to a workspace, as their row does. */
export const findLinks = `
  with linked as (
    select relation as source, col, target from internal.reference_columns where target is not null and elsewhere <> 'true'
    union
    select k.conrelid::regclass::text, a.attname, k.confrelid::regclass::text
    from pg_constraint k join pg_attribute a on a.attrelid = k.conrelid and a.attnum = any (k.conkey)
    where k.contype = 'f' and k.connamespace = 'public'::regnamespace and not exists (
      select from internal.reference_columns where relation = k.conrelid::regclass::text and col = a.attname))
  select source, col from linked
  where (select count(*) from pg_attribute where attrelid = source::regclass and attname in ('workspace_id', col)) = 2
    and exists (select from pg_attribute where attrelid = target::regclass and attname = 'workspace_id')
  order by 1, 2`

/** Links rows of the stranger to the victim's. Even the backend must not: what people send may reach a table through it. */
export async function forgeLinks(sql: Sql, tables: Relation[], links: Link[]): Promise<string[]> {
  const statements = links.map(({ source, col }) => {
    const table = tables.find(({ name }) => name === source)
    if (!table) return 'select'
    return `with changed as (update "${source}" set "${col}" = '${victim.id}' where ${isRowOf(stranger, table)} returning "${col}")
      select from changed where "${col}" = '${victim.id}'`
  })
  const reached = await tryEach(sql, service, statements)
  return links
    .filter((_, index) => reached[index])
    .map(({ source, col }) => `Column ${source}.${col} takes records of another company: link it with reference()`)
}

export type Procedure = { name: string; call: string; is_volatile: boolean }

/** The functions that people may call, with ids of the victim wherever one fits. */
export const findProcedures = `
  select p.oid::regprocedure::text as name, p.provolatile = 'v' as is_volatile,
    format('select from public.%I(%s) answer where to_json(answer)::text like %L', p.proname, (
      select string_agg(format('%L::%s', case
          when type in ('uuid', 'text') then $1::text
          when type in ('uuid[]', 'text[]') then format('{%s}', $1::text)
          when type like 'json%' then '{}' when type = 'boolean' then 'true'
          when type ~ 'int|numeric' then '10' when type ~ 'date|time' then '2026-03-02'
        end, type), ', ' order by place)
      from unnest(p.proargtypes::oid[]) with ordinality u(id, place) cross join format_type(id, null) type),
      '%' || $2::text || '%') as call
  from pg_proc p
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype
    and has_function_privilege('authenticated', p.oid, 'execute')
    and not exists (select from pg_depend d where d.objid = p.oid and d.deptype = 'e')
  order by 1`

export const secret = secretOf(victim)

/** How often each table was written to in this transaction. */
async function countWrites(sql: Sql): Promise<Map<string, string>> {
  const rows = await sql.query<{ name: string; count: string }>(
    `select relname as name, (n_tup_ins + n_tup_upd + n_tup_del)::text as count
     from pg_stat_xact_user_tables where schemaname = 'public'`,
  )
  return new Map(rows.map(({ name, count }) => [name, count]))
}

/** Changes with whatever the victim has in some tables. */
export async function statesOf(sql: Sql, tables: Relation[]): Promise<Map<string, string | null>> {
  if (tables.length === 0) return new Map()
  const states = tables.map(
    (table) => `select '${table.name}' as name, (
      select md5(string_agg(t::text, '' order by t::text)) from "${table.name}" t where ${belongsTo(victim, table)}) as state`,
  )
  const rows = await sql.query<{ name: string; state: string | null }>(states.join(' union all '))
  return new Map(rows.map(({ name, state }) => [name, state]))
}

/** These show what the platform offers to everybody. */
export const offers = new Set(['catalogue_categories()', 'my_feature_flags()', 'names_in_places(uuid[],uuid)'])

/** Calls every function for something of the victim, to read it or to change it. */
export async function callProcedures(
  sql: Sql,
  caller: Caller,
  tables: Relation[],
  procedures: Procedure[],
): Promise<string[]> {
  const who = caller === visitor ? 'visitors' : 'strangers'
  const reached = await tryEach(
    sql,
    caller,
    procedures.map(({ call }) => call),
  )
  const problems = procedures
    .filter(({ name }, index) => reached[index] && !offers.has(name))
    .map(({ name }) => `Function ${name}: ${who} read rows of another company`)
  const before = await statesOf(sql, tables)
  for (const { name, call } of procedures.filter(({ is_volatile }) => is_volatile)) {
    const counts = await countWrites(sql)
    const states = await attempt(sql, caller, async () => {
      await sql.query(call)
      await become(sql, service)
      const now = await countWrites(sql)
      return statesOf(
        sql,
        tables.filter((table) => now.get(table.name) !== counts.get(table.name)),
      )
    })
    for (const [table, state] of states ?? []) {
      // Visitors change nothing at all by these, not even to what it is.
      if (caller === visitor || state !== before.get(table))
        problems.push(`Function ${name}: ${who} write ${table} of another company`)
    }
  }
  return problems
}

/** Live updates have to tell of a row exactly those who may read it. */
export async function compareLive(sql: Sql, database: Database, table: Relation): Promise<string[]> {
  const here: Database = {
    ...database,
    transaction: async (caller, work) => {
      await become(sql, caller)
      return work(sql)
    },
  }
  // Rules often turn on these: what is private, restricted, a draft.
  const flags = table.columns.filter(({ type, is_generated }) => type === 'boolean' && !is_generated)
  const raised = flags.map(({ name }) => `, "${name}" = true`).join('')
  const theirs = isRowOf(victim, table)
  const change = (more: string) =>
    `update "${table.name}" t set updated_at = now() ${more} where ${theirs} returning to_jsonb(t) as record`
  const compare = (statement: string) =>
    attempt(sql, service, async () => {
      const [changed] = await sql.query<{ record: Row }>(statement)
      const record = changed?.record ?? {}
      const told: RowChange = {
        id: 1,
        relation: table.name,
        command: 'UPDATE',
        happened_at: '',
        record,
        old_record: null,
      }
      const problems: string[] = []
      for (const { owner } of [stranger, colleague]) {
        const heard = await visibleChanges(here, owner, table.name, [told])
        const read = await sql.query(`select from "${table.name}" where ${theirs}`)
        if (heard.length > read.length) problems.push(`Table ${table.name}: live updates show what its rules hide`)
        if (heard.length < read.length) problems.push(`Table ${table.name}: live updates hide what its rules show`)
      }
      return problems
    })
  // A paper may refuse every change, as its sums are those of a row that nobody could make. Then it counts as it is.
  const asItIs = `select to_jsonb(t) as record from "${table.name}" t where ${theirs}`
  return (
    (await compare(change(raised))) ??
    (await compare(change(''))) ??
    (await compare(asItIs)) ?? [`Table ${table.name}: its live updates could not be tried`]
  )
}
