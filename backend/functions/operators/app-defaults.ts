import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'
import { beginRun } from './rollout/runs/run'

const wish = v.object({
  operation: v.picklist(['execute', 'rollback']),
  app_slug: v.pipe(v.string(), v.maxLength(100)),
})

/** Sets what new rows of a companion app begin with, and takes that back. */
export default edgeFunction(async (call) => {
  const actor = await requireOperator(call, 'functions.edit')
  const { operation, app_slug: subject } = await readBody(call.request, wish)
  return beginRun(call, { kind: 'defaults', subject, operation }, actor)
})
