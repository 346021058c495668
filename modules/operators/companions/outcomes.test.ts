/*
 * Checks the title that is told for an ended run, for both kinds of run and for the order in which
 * errors, empty runs and successes are considered.
 */
import { expect, it } from 'vitest'
import { tellOutcome, type EndedRun } from './outcomes'

/**
 * Stands in for the translation: it ignores the key and fills the count into the English text.
 */
const t = (_: string, english: string, values = { count: 0 }) => english.replace('{{count}}', String(values.count))
const run: EndedRun = {
  kind: 'cutover',
  operation: 'execute',
  status: 'completed',
  succeeded: 12,
  failed: 0,
  errors: [],
  tables: 0,
}

// Each case names only what differs from the completed cutover of 12 policies above, so an empty
// object tests that run itself.
it.each([
  [{}, 'Cutover complete: 12 policies rewritten'],
  [{ succeeded: 0 }, 'Nothing to rewrite — all rewritable policies are already using omnar identity'],
  // Nothing was rewritten because it failed: that is the news.
  [{ succeeded: 0, failed: 2, errors: ['a', 'b'] }, 'Cutover completed with 2 error(s)'],
  [{ operation: 'rollback' }, 'Rollback complete: 12 policies restored'],
  [{ operation: 'force-rollback' }, 'Force rollback complete: 12 policies reverted to local identity'],
  [{ status: 'failed', errors: ['gone'] }, 'Operation failed — check errors below'],
  [{ kind: 'defaults', tables: 3 }, 'Defaults set on 3 table(s)'],
  [{ kind: 'defaults', succeeded: 0 }, 'Nothing to do'],
  [{ kind: 'defaults', operation: 'rollback', failed: 1 }, 'Rollback completed with 1 error(s)'],
])('tells of %j', (changed, title) => {
  expect(tellOutcome({ ...run, ...changed }, t).title).toBe(title)
})
