import type { Relation } from '~/backend/server/database/catalogue'
import { service, type Caller, type Sql } from '~/backend/server/database/database'
import { colleague, victim, type Procedure } from './attacks'
import { become, belongsTo, isOfCompany, person, signUp } from './company'
import { attempt, tryEach } from './tries'

/** Runs the platform, and looks after workspaces and people there. */
const operator = person('e')
const { role, claims } = operator.owner
const looking: Caller = { role, claims: { ...claims, support_view: operator.id } }

const employ = `insert into platform_users (user_id, role) values ($1, 'support')`
const beginView = `
  insert into support_view_sessions (id, workspace_id, operator_id, simulated_role, token_hash, session_id, expires_at)
  values ($1, $2, $1, 'owner', '', $1, now() + interval '1 hour')`
const endViews = 'update support_view_sessions set ended_at = now()'

/** What the platform shows to its people by itself. */
const shown = `select distinct polrelid::regclass::text as name from pg_policy where pg_get_expr(polqual, polrelid) ~ 'operator'`

const reading = (tables: Relation[]) =>
  tables.map((table) => `select from "${table.name}" where ${belongsTo(victim, table)}`)

/** Reaches for a company from the platform: without a look at it, while it lasts, and after it has ended. */
export async function reachAsSupport(sql: Sql, tables: Relation[], procedures: Procedure[]): Promise<string[]> {
  const known = new Set((await sql.query<{ name: string }>(shown)).map(({ name }) => name))
  const closed = tables.filter((table) => isOfCompany(table) && !known.has(table.name))
  const problems = await attempt(sql, service, async () => {
    await signUp(sql, operator)
    await sql.query('insert into profiles (user_id) values ($1)', [operator.id])
    await sql.query(employ, [operator.id])
    await sql.query(`update memberships set role = 'owner' where user_id = $1`, [colleague.id])
    const readsWithout = async (when: string, caller: Caller) => {
      const reached = await tryEach(sql, caller, reading(closed))
      return closed
        .filter((_, index) => reached[index])
        .map(({ name }) => `Table ${name}: support reads it ${when} a look at the company`)
    }
    const before = await readsWithout('without', operator.owner)
    await sql.query(beginView, [operator.id, victim.id])
    const during = await attempt(sql, service, () => lookAround(sql, tables, closed, procedures))
    await sql.query(endViews)
    const after = await attempt(sql, service, async () => {
      await onlyRead(sql)
      return readsWithout('after', looking)
    })
    return [
      ...before,
      ...(during ?? ['Support could not look at the company']),
      ...(after ?? ['Nobody looked after it']),
    ]
  })
  return problems ?? ['Nobody could look at the company for support, so that it was not tried']
}

const onlyRead = (sql: Sql) => sql.query(`select set_config('transaction_read_only', 'on', true)`)

/**
 * Support sees no more than an owner who is a colleague, so nothing that is one person's alone, and changes nothing. What the
 * platform shows to its people anyway is no part of the look.
 */
async function lookAround(sql: Sql, tables: Relation[], closed: Relation[], procedures: Procedure[]) {
  await onlyRead(sql)
  const statements = [...reading(closed), ...procedures.map(({ call }) => call)]
  const names = [...closed.map(({ name }) => `Table ${name}`), ...procedures.map(({ name }) => `Function ${name}`)]
  const seen = await tryEach(sql, looking, statements)
  const open = await tryEach(sql, colleague.owner, statements)
  const anyway = await tryEach(sql, operator.owner, statements)
  const found = names
    .filter((_, index) => (seen[index] ?? 0) > Math.max(open[index] ?? 0, anyway[index] ?? 0))
    .map((name) => `${name}: support sees what belongs to one person alone`)
  if (!seen.some(Boolean)) found.push('Support sees nothing of the company that it looks at')
  const writes = tables.flatMap(({ name }) => [`update "${name}" set updated_at = now()`, `delete from "${name}"`])
  const written = await tryEach(sql, looking, writes)
  found.push(...writes.filter((_, index) => written[index]).map((write) => `Support can ${write}`))
  await become(sql, service)
  return found
}
