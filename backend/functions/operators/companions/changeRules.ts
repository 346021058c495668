import type { Run } from '~/backend/functions/operators/rollout/runs/run'
import type { Sql } from '~/backend/server/database/database'
import { type Companion, withCompanion } from './openCompanion'
import { addPlatformIdentity } from './platformIdentity'
import { readRules } from './readRules'
import * as rules from './rules'

type Kept = { before: rules.RuleText; after: rules.RuleText | null }
/** What became of a rule: "changed", or why it stays as it is. */
type Told = string

const isSame = (one: rules.RuleText, other: rules.RuleText) => one.using === other.using && one.check === other.check

const keyOf = ({ slug }: Companion, { table, name }: rules.Rule) => [slug, table, name]
const ofRule = `where slug = $1 and kind = 'rule' and table_name = $2 and name = $3`

/** Its former text is kept before anything changes: that of now, which somebody may have written since it was moved the last time. */
async function execute(companion: Companion, database: Sql, rule: rules.Rule, withMarked: boolean): Promise<Told> {
  if (!rules.asksOwnIdentity(rule)) return rules.asksPlatform(rule) ? 'uses the platform already' : 'asks for nobody'
  if (rules.needsReview(rule) && !withMarked) return 'left for review'
  const { using, check } = rule
  await database.query(
    `insert into companion_app_changes (slug, kind, table_name, name, before) values ($1, 'rule', $2, $3, $4)
     on conflict (slug, kind, table_name, name) do update set before = excluded.before, after = null`,
    [...keyOf(companion, rule), JSON.stringify({ using, check })],
  )
  await companion.sql.query(rules.alterRule(companion.schema, rule, rules.toPlatform(rule, companion.schema)))
  const now = (await readRules(companion)).find((one) => one.table === rule.table && one.name === rule.name)
  await database.query(`update companion_app_changes set after = $4 ${ofRule}`, [
    ...keyOf(companion, rule),
    JSON.stringify({ using: now?.using ?? null, check: now?.check ?? null }),
  ])
  return 'changed'
}

/** What somebody has changed by hand since is theirs. */
async function takeBack(companion: Companion, database: Sql, rule: rules.Rule): Promise<Told> {
  const [kept] = await database.query<Kept>(
    `select before, after from companion_app_changes ${ofRule}`,
    keyOf(companion, rule),
  )
  if (!kept) return 'was never moved'
  if (!isSame(rule, kept.before)) {
    if (kept.after && !isSame(rule, kept.after)) throw new Error('Somebody has changed it since. It stays as it is')
    await companion.sql.query(rules.alterRule(companion.schema, rule, kept.before))
  }
  await database.query(`delete from companion_app_changes ${ofRule}`, keyOf(companion, rule))
  return 'changed'
}

async function force(companion: Companion, database: Sql, rule: rules.Rule): Promise<Told> {
  if (!rules.asksPlatform(rule)) return 'uses its own identity already'
  await companion.sql.query(rules.alterRule(companion.schema, rule, rules.toOwnIdentity(rule)))
  await database.query(`delete from companion_app_changes ${ofRule}`, keyOf(companion, rule))
  return 'changed'
}

/** Moves the rules of an app to the identity of the platform, back to their former text, or back to the app's own identity. */
export const changeRules = ({ subject, operation, wishes, backend, note }: Run) =>
  withCompanion(backend, subject, async (companion) => {
    const { database } = backend
    if (operation === 'execute') await addPlatformIdentity(companion)
    const found = await readRules(companion)
    const counts = { processed: 0, succeeded: 0, failed: 0, skipped: 0 }
    await note({ total: found.length })
    const change = (rule: rules.Rule) => {
      if (operation === 'rollback') return takeBack(companion, database, rule)
      if (operation === 'force-rollback') return force(companion, database, rule)
      return execute(companion, database, rule, wishes.include_needs_review === true)
    }
    for (const rule of found) {
      const name = `${rule.table} · ${rule.name}`
      counts.processed += 1
      let more: { line?: string; error?: string }
      try {
        // oxlint-disable-next-line no-await-in-loop -- one rule after the other, so that each can be told of
        const told = await change(rule)
        counts[told === 'changed' ? 'succeeded' : 'skipped'] += 1
        more = { line: `${name}: ${told}` }
      } catch (error) {
        counts.failed += 1
        more = { error: `${name}: ${error instanceof Error ? error.message : String(error)}` }
      }
      // oxlint-disable-next-line no-await-in-loop
      await note(counts, more)
    }
  })
