import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  question: v.string(),
  limit: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(50)), 8),
  /** Only what may be told to everybody, as by an assistant for customers. */
  for_everyone: v.optional(v.boolean(), false),
  /** Only pages in these folders of the wiki. */
  folder_ids: v.optional(v.array(v.pipe(v.string(), v.uuid()))),
})

/** Passages of the knowledge base that answer a question, the best first: what every AI of a workspace builds on. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspace_id, question, limit, for_everyone, folder_ids } = await readBody(call.request, body)
  const passages = await call.asCaller((sql) =>
    sql.query('select * from search_knowledge($1, $2, $3, $4, $5)', [
      workspace_id,
      question,
      limit,
      for_everyone,
      folder_ids ?? null,
    ]),
  )
  return { passages }
})
