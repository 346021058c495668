import type { Relation } from '~/backend/server/database/catalogue'
import { actAs, identityValues, type Caller, type Row, type Sql } from '~/backend/server/database/database'

/**
 * A company with one row in every table. All that can have an id has the same one: the workspace, its owner, each record.
 * So whatever a column or an argument names, it finds something.
 */
export type Company = { id: string; owner: Caller }

/** An id of one letter, and the person who has it. */
export function person(letter: string): Company {
  const id = '88888888-8888-4888-8888-888888888888'.replaceAll('8', letter).replace(/-.(?=.{3}-.{12}$)/, '-8')
  const claims = { sub: id, role: 'authenticated', aal: 'aal1', session_id: id, email: `${letter}@sweep.example` }
  return { id, owner: { role: 'authenticated', claims } }
}

export const become = (sql: Sql, caller: Caller) => sql.query(actAs, identityValues(caller))

export async function signUp(sql: Sql, { id, owner }: Company): Promise<void> {
  const account = 'insert into auth.users (id, email, email_confirmed_at) values ($1, $2, now())'
  await sql.query(account, [id, owner.claims.email])
  await sql.query('insert into auth.sessions (id, user_id) values ($1, $1)', [id])
}

/** Text that nobody outside may ever read. It also serves as a name that is typed without spaces. */
export const secretOf = ({ id }: Company) => `secret-${id.slice(0, 8)}`

const examples: [RegExp, unknown][] = [
  [/\[\]$/, '{}'],
  [/^json/, {}],
  [/^bool/, true],
  [/^(date|timestamp)/, '2026-03-02'],
  [/^time/, '09:00'],
  [/^(int|small|big|num|real|double)/, 1],
]

/** What the rules of single columns allow, where they list that: by table and column. */
export async function readChoices(sql: Sql): Promise<Map<string, string>> {
  const rows = await sql.query<{ place: string; rule: string }>(
    `select format('%s.%s', k.conrelid::regclass, a.attname) as place, pg_get_constraintdef(k.oid) as rule
     from pg_constraint k join pg_attribute a on a.attrelid = k.conrelid and a.attnum = any (k.conkey) where k.contype = 'c'`,
  )
  return new Map(rows.map(({ place, rule }) => [place, /= ANY \(\(?ARRAY\['([^']*)'/.exec(rule)?.[1] ?? '']))
}

/** The row of a company in a table: its ids, except links to itself, and what must not be empty. */
export function rowOf(company: Company, table: Relation, choices: Map<string, string>, selfLinks: Set<string>): Row {
  const row: Row = {}
  for (const { name, type, fallback, is_nullable, is_generated } of table.columns) {
    const place = `${table.name}.${name}`
    if (is_generated || (is_nullable && (type !== 'uuid' || selfLinks.has(place)))) continue
    if (type === 'uuid') row[name] = company.id
    else if (fallback === null) {
      const text = choices.get(place) || (name === table.primary_key[0] ? company.id : secretOf(company))
      row[name] = examples.find(([kind]) => kind.test(type))?.[1] ?? text
    }
  }
  return row
}

const quoted = (text: string) => `'${text.replaceAll("'", "''")}'`

/** The statement that adds rows to a table, with the columns of the first. */
export function insertion(table: Relation, rows: Row[]): string {
  const columns = table.columns.filter(({ name }) => name in (rows[0] ?? {})).map(({ name }) => `"${name}"`)
  return `insert into "${table.name}" (${columns.join()}) select ${columns.join()}
    from jsonb_populate_recordset(null::"${table.name}", ${quoted(JSON.stringify(rows))})`
}

const has = (table: Relation, column: string) => table.columns.some(({ name }) => name === column)

/** Tables whose rows belong to a company or one of its people. The others are the platform's, which everybody reads. */
export const isOfCompany = (table: Relation) => has(table, 'workspace_id') || /^(profiles|workspaces)$/.test(table.name)

/** The condition for the row of a company. */
export function isRowOf({ id }: Company, table: Relation): string {
  const key = table.columns.find(({ name, type }) => name === table.primary_key[0] && /^(uuid|text)$/.test(type))
  return `"${key?.name ?? 'workspace_id'}" = '${id}'`
}

/** The condition for all that a company has in a table. */
export const belongsTo = (company: Company, table: Relation) =>
  has(table, 'workspace_id') ? `workspace_id = '${company.id}'` : isRowOf(company, table)
