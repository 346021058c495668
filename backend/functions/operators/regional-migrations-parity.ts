import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { compareSchema } from './regions/migrations'
import { isRegion } from './regions/regions'
import { requireOperator } from './rollout/requireOperator'
import { beginRun } from './rollout/runs/run'

const names = v.pipe(v.array(v.pipe(v.string(), v.maxLength(300))), v.maxLength(10_000))
const question = v.object({ known_migrations: names, tables: names })

/** Compares the schema of all regions with the one here. To another region it says what this database lacks. */
export default edgeFunction(async (call) => {
  if (!isRegion(call.request))
    return beginRun(call, { kind: 'migrations' }, await requireOperator(call, 'functions.edit'))
  const { known_migrations, tables } = await readBody(call.request, question)
  return compareSchema(call.backend.database, known_migrations, tables)
})
