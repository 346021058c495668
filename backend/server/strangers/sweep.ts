import { visitor } from '~/backend/server/auth/tokens'
import { readCatalogue, type Catalogue, type Relation } from '~/backend/server/database/catalogue'
import { service, type Database, type Sql } from '~/backend/server/database/database'
import { reachAsAssistant } from './assistants'
import * as attacks from './attacks'
import { insertion, readChoices, rowOf, signUp } from './company'
import { losePictures } from './pictures'
import { reachAsSupport } from './support'
import { takeIds } from './takenIds'
import { prepareTries } from './tries'

const { victim, stranger, colleague, newcomer } = attacks

const noRights = `
  select jsonb_object_agg(module, 'none') from (
    select distinct substring(obj_description(oid, 'pg_class') from 'module: (\\w+)') as module from pg_class
    where relnamespace = 'public'::regnamespace) modules where module is not null`

/** Tables after those that they link to. */
function inOrder({ relations, links }: Catalogue): Relation[] {
  const tables = new Map(relations.filter((one) => !one.is_view).map((table) => [table.name, table]))
  const ordered: Relation[] = []
  const add = (name: string) => {
    const table = tables.get(name)
    if (!table) return
    tables.delete(name)
    for (const link of links) if (link.source === name) add(link.target)
    ordered.push(table)
  }
  for (const name of ['profiles', 'workspaces', 'memberships', ...tables.keys()]) add(name)
  return ordered
}

async function fill(
  sql: Sql,
  tables: Relation[],
  choices: Map<string, string>,
  selfLinks: Set<string>,
): Promise<string[]> {
  const problems: string[] = []
  await signUp(sql, victim)
  await signUp(sql, stranger)
  for (const table of tables) {
    await sql.query('savepoint filling')
    try {
      const rows = [victim, stranger].map((company) => rowOf(company, table, choices, selfLinks))
      // Here projects of every kind have one id, which nobody else gives them.
      await sql.query('select sweep.free_project_ids()')
      // Another table may have made its row already, as bookings do in the calendar.
      await sql.query(`${insertion(table, rows)} on conflict do nothing`)
    } catch (error) {
      await sql.query('rollback to savepoint filling')
      problems.push(`Table ${table.name} takes no simple row, so that nothing could be tried: ${String(error)}`)
    }
  }
  for (const person of [colleague, newcomer]) {
    await signUp(sql, person)
    await sql.query('insert into profiles (user_id) values ($1)', [person.id])
    await sql.query(
      `insert into memberships (workspace_id, user_id, module_permissions) values ($1, $2, case when $3 then (${noRights}) end)`,
      [victim.id, person.id, person === newcomer],
    )
  }
  await sql.query(
    `update memberships set custom_role_id = null, role = case user_id when $1 then 'admin' when $2 then 'viewer' else 'owner' end where workspace_id = any ($3)`,
    [colleague.id, newcomer.id, [victim.id, stranger.id]],
  )
  // None of them runs the platform.
  await sql.query('update platform_users set is_active = false')
  return problems
}

/**
 * Fills every table for two companies and tries from one of them what must not reach the other, and within one what is for
 * others. Tables, links and functions take part by being there. Answers what gave way, each as a sentence.
 */
export async function sweep(database: Database): Promise<string[]> {
  const links = await database.query<attacks.Link>(attacks.findLinks)
  const procedures = await database.query<attacks.Procedure>(attacks.findProcedures, [victim.id, attacks.secret])
  await prepareTries(database)
  return database.transaction(service, async (sql) => {
    const catalogue = await readCatalogue(sql)
    const tables = inOrder(catalogue)
    await sql.query('savepoint empty')
    const choices = await readChoices(sql)
    const placeOf = new Map(tables.map(({ name }, place) => [name, place]))
    // Rows that link to themselves, or to a table that links back: what is linked to comes later.
    const ahead = catalogue.links.filter(
      ({ source, target }) => (placeOf.get(source) ?? 0) <= (placeOf.get(target) ?? -1),
    )
    const selfLinks = new Set(ahead.flatMap(({ source, columns }) => columns.map((column) => `${source}.${column}`)))
    const problems = await fill(sql, tables, choices, selfLinks)
    problems.push(...(await losePictures(sql, victim)))
    problems.push(...(await attacks.reachRows(sql, tables)))
    problems.push(...(await attacks.reachFromWithin(sql, tables)))
    problems.push(...(await reachAsSupport(sql, tables, procedures)))
    problems.push(...(await reachAsAssistant(sql, tables, procedures)))
    problems.push(...(await attacks.forgeLinks(sql, tables, links)))
    for (const caller of [stranger.owner, visitor]) {
      problems.push(...(await attacks.callProcedures(sql, caller, tables, procedures)))
    }
    problems.push(...(await takeIds(sql, tables, procedures, choices, selfLinks)))
    for (const table of tables) problems.push(...(await attacks.compareLive(sql, database, table)))
    await sql.query('rollback to savepoint empty')
    return [...new Set(problems)]
  })
}
