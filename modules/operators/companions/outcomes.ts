/*
 * Turns an ended run into the toast a person sees. `tellOutcome` first settles runs that were
 * cancelled or failed as a whole, whatever their kind, and then hands over to the wording for
 * cutovers or for defaults. Both of these look at errors first, then at whether there was anything
 * to do, and report success last.
 */
import type { Toast } from '~/shared/ui/showToast'

/**
 * `kind` and `operation` are plain strings, so values that are not compared by name fall into the
 * last branch: a kind other than 'cutover' is told as defaults.
 */
export type EndedRun = {
  kind: string
  operation: string
  status: string
  succeeded: number
  failed: number
  errors: string[]
  tables: number
}
type Words = (key: string, english: string, values?: { count: number }) => string

/** What went wrong comes before what there was nothing to do for. */
function tellRules({ operation, succeeded: count, errors }: EndedRun, t: Words): Toast {
  // Cutovers count the listed messages and not `failed`: two entries in `errors` give "2
  // error(s)".
  const failed = { count: errors.length }
  if (operation === 'execute') {
    if (errors.length > 0)
      return {
        kind: 'error',
        title: t('rollout:apps.rulesErrors', 'Cutover completed with {{count}} error(s)', failed),
      }
    // This must follow the check for errors. A run with 0 succeeded and 2 errors would otherwise
    // be told as having nothing to rewrite.
    if (count === 0)
      return {
        kind: 'info',
        title: t(
          'rollout:apps.rulesNothing',
          'Nothing to rewrite — all rewritable policies are already using omnar identity',
        ),
      }
    return { title: t('rollout:apps.rulesMoved', 'Cutover complete: {{count}} policies rewritten', { count }) }
  }
  if (operation === 'rollback') {
    return errors.length > 0
      ? { kind: 'error', title: t('rollout:apps.backErrors', 'Rollback completed with {{count}} error(s)', failed) }
      : { title: t('rollout:apps.back', 'Rollback complete: {{count}} policies restored', { count }) }
  }
  // What is neither 'execute' nor 'rollback' ends here, as 'force-rollback' does.
  return errors.length > 0
    ? {
        kind: 'error',
        title: t('rollout:apps.forcedErrors', 'Force rollback completed with {{count}} error(s)', failed),
      }
    : {
        title: t('rollout:apps.forced', 'Force rollback complete: {{count}} policies reverted to local identity', {
          count,
        }),
      }
}

/**
 * The `count` in the success titles is the number of tables, not of successes: 12 succeeded on 3
 * tables reads "Defaults set on 3 table(s)". Errors are counted by `failed`, and the messages in
 * `errors` are not used.
 */
function tellDefaults({ operation, failed, tables: count, succeeded }: EndedRun, t: Words): Toast {
  const isBack = operation === 'rollback'
  if (failed > 0)
    return isBack
      ? {
          kind: 'error',
          title: t('rollout:apps.backErrors', 'Rollback completed with {{count}} error(s)', { count: failed }),
        }
      : {
          kind: 'error',
          title: t('rollout:apps.defaultsErrors', 'Completed with {{count}} error(s)', { count: failed }),
        }
  if (succeeded === 0) return { kind: 'info', title: t('rollout:apps.nothing', 'Nothing to do') }
  return isBack
    ? { title: t('rollout:apps.defaultsBack', 'Defaults removed from {{count}} table(s)', { count }) }
    : { title: t('rollout:apps.defaultsSet', 'Defaults set on {{count}} table(s)', { count }) }
}

/** What a person is told once a run over an app has ended. */
export function tellOutcome(run: EndedRun, t: Words): Toast {
  if (run.status === 'cancelled') return { kind: 'info', title: t('rollout:apps.cancelled', 'Operation was cancelled') }
  // Only the last message goes into the text; without any, the text is undefined.
  if (run.status === 'failed')
    return {
      kind: 'error',
      title: t('rollout:apps.broken', 'Operation failed — check errors below'),
      text: run.errors.at(-1),
    }
  return run.kind === 'cutover' ? tellRules(run, t) : tellDefaults(run, t)
}
