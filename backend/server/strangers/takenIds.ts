import type { Relation } from '~/backend/server/database/catalogue'
import { service, type Sql } from '~/backend/server/database/database'
import { offers, statesOf, stranger, victim, type Procedure } from './attacks'
import { insertion, isOfCompany, isRowOf, rowOf, secretOf } from './company'
import { attempt, runEach, tryEach } from './tries'

/** Tables in which a row of the victim can give way to one of the stranger with the same id. */
const canGiveWay = (table: Relation) =>
  isOfCompany(table) &&
  !/^(profiles|workspaces|memberships)$/.test(table.name) &&
  isRowOf(victim, table).startsWith('"id"')

const rounds = [1, 2, 4, 8, 16, 32]
/** Each table gives way in three of the six rounds, and two neighbours never in the same three. */
const turns = Array.from({ length: 64 }, (_, turn) => turn).filter(
  (turn) => rounds.filter((round) => turn & round).length === 3,
)

const theirs = `where id = '${victim.id}'`

/** The row that the stranger adds to a table, with the victim's id and all else their own. */
function takingRow(table: Relation, choices: Map<string, string>, selfLinks: Set<string>): string {
  const row = rowOf(stranger, table, choices, selfLinks)
  for (const name in row) if (row[name] === secretOf(stranger)) row[name] = 'taken'
  return insertion(table, [{ ...row, id: victim.id }])
}

/**
 * Ids are unique within a table only. Where the victim has no row, the stranger adds one with the victim's id, and asks again
 * for all that the victim has elsewhere. What goes with the stranger's own row must be nothing of the victim.
 */
export async function takeIds(
  sql: Sql,
  tables: Relation[],
  procedures: Procedure[],
  choices: Map<string, string>,
  selfLinks: Set<string>,
): Promise<string[]> {
  const changing = tables.filter(canGiveWay)
  const additions = new Map(changing.map((table) => [table.name, takingRow(table, choices, selfLinks)]))
  const asking = procedures.filter(({ name, call }) => call.includes(victim.id) && !offers.has(name))

  async function takeSome(some: Relation[]): Promise<string[]> {
    // So that what belongs to a project goes with it, as it does outside of this test.
    await sql.query('select sweep.hold_project_ids()')
    const emptying = some.map(({ name }) => `delete from "${name}" ${theirs}`)
    await runEach(sql, service, emptying)
    const left = changing.map(({ name }) => `select '${name}' as name where exists (select from "${name}" ${theirs})`)
    const held = new Set((await sql.query<{ name: string }>(left.join(' union all '))).map(({ name }) => name))
    const kept = changing.filter(({ name }) => held.has(name))
    const free = changing.filter(({ name }) => !held.has(name))
    await sql.query('select sweep.hold_project_ids()')
    const taking = free.map(({ name }) => additions.get(name) ?? '')
    await runEach(sql, stranger.owner, taking)

    const reading = kept.map(({ name }) => `select from "${name}" ${theirs}`)
    const read = await tryEach(sql, stranger.owner, reading)
    const calling = asking.map(({ call }) => call)
    const answered = await tryEach(sql, stranger.owner, calling)
    const before = await statesOf(sql, kept)
    const leaving = free.map(({ name }) => `delete from "${name}" ${theirs}`)
    await runEach(sql, stranger.owner, leaving)
    const after = await statesOf(sql, kept)
    const who = 'whoever has the same id in another table'
    return [
      ...kept.filter((_, index) => read[index]).map(({ name }) => `Table ${name}: ${who} reads its rows`),
      ...asking.filter((_, index) => answered[index]).map(({ name }) => `Function ${name}: ${who} reads by it`),
      ...kept
        .filter(({ name }) => before.get(name) !== after.get(name))
        .map(({ name }) => `Table ${name}: its rows change or go by ${who}`),
    ]
  }

  const problems: string[] = []
  for (const round of rounds) {
    const some = changing.filter((_, index) => (turns[index % turns.length] ?? 0) & round)
    const found = await attempt(sql, service, () => takeSome(some))
    problems.push(...(found ?? ['Nobody could take the ids of others, so that it was not tried']))
  }
  return problems
}
