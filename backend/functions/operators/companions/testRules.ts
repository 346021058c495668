/*
 * Checks the access rules of a companion app by running their expressions as queries. Tables with
 * row security switched off come first, each as a fail, followed by one check for each rule. A
 * pass says that the expressions run without an error, not whom they let in.
 */
import type { Companion } from './openCompanion'
import { readRules } from './readRules'
import { asksOwnIdentity, asksPlatform, needsReview, quoted } from './rules'

export type Check = { name: string; status: 'pass' | 'fail' | 'review'; message?: string }

const reasonOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

/** Tries every rule of an app on its rows, and looks for tables that have none. */
export async function testRules(companion: Companion): Promise<Check[]> {
  const { sql, schema } = companion
  const open = await sql.query<{ name: string }>(
    `select tablename as name from pg_tables where schemaname = $1 and not rowsecurity order by tablename`,
    [schema],
  )
  const checks: Check[] = open.map(({ name }) => ({
    name,
    status: 'fail',
    message: 'Everybody reads this table: its rules are switched off',
  }))
  for (const rule of await readRules(companion)) {
    const name = `${rule.table} · ${rule.name}`
    const table = `${quoted(schema)}.${quoted(rule.table)}`
    // A rule with both parts gives two queries. No columns are selected, as only an error counts:
    // a query that finds no row passes too.
    const tried = [rule.using, rule.check].flatMap((text) =>
      text === null ? [] : `select from ${table} where ${text} limit 1`,
    )
    try {
      // oxlint-disable-next-line no-await-in-loop -- one connection does one after the other
      for (const query of tried) await sql.query(query)
      // A rule that asks only auth.jwt(), for example, still passes, since execute in changeRules
      // would leave it alone.
      const isMarked = needsReview(rule) && (asksOwnIdentity(rule) || asksPlatform(rule))
      checks.push({ name, status: isMarked ? 'review' : 'pass' })
    } catch (error) {
      checks.push({ name, status: 'fail', message: reasonOf(error) })
    }
  }
  return checks
}
