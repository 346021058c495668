/*
 * Serves operators who test the access rules of a companion app or move them. A test runs inside
 * the request and answers with its checks, while the other three operations are handed to
 * beginRun, whose answer goes back to the caller. Both ways first pass requireOperator.
 */
import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { noteStep, withCompanion } from './companions/openCompanion'
import { testRules } from './companions/testRules'
import { requireOperator } from './rollout/requireOperator'
import { beginRun } from './rollout/runs/run'

const wish = v.object({
  operation: v.picklist(['test-cutover', 'execute', 'rollback', 'force-rollback']),
  app_slug: v.pipe(v.string(), v.maxLength(100)),
  include_needs_review: v.optional(v.boolean(), false),
})

/** Tests the rules of a companion app, and moves them to the identity of the platform or back. */
export default edgeFunction(async (call) => {
  const actor = await requireOperator(call, 'functions.edit')
  const { operation, app_slug: subject, include_needs_review } = await readBody(call.request, wish)
  if (operation === 'test-cutover') {
    const checks = await withCompanion(call.backend, subject, testRules)
    // A check that ends in review does not stand in the way: one pass and one review give true, a
    // single fail gives false.
    const isGood = !checks.some(({ status }) => status === 'fail')
    await noteStep(call.backend, subject, 'tested_at', isGood)
    return { checks }
  }
  return beginRun(call, { kind: 'cutover', subject, operation, wishes: { include_needs_review } }, actor)
})
