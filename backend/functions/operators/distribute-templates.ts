import * as v from 'valibot'
import { templateSetsToHandOut } from './templates/handout'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'

const body = v.object({ id: v.pipe(v.string(), v.uuid()), ...templateSetsToHandOut })

/** Hands the built-in templates to all workspaces, in the background. The page names the run, and follows it in `background_jobs`. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  const { id, ...handout } = await readBody(request, body)
  const [right] = await asCaller((sql) => sql.query<{ may: boolean }>(`select operator_may('templates.edit') as may`))
  if (!right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  if (!handout.templateSets.some((set) => set.id === handout.defaultSetId)) {
    throw new FunctionProblem(400, 'The usual style is not among those to hand out')
  }
  await asService(async (sql) => {
    const [begun] = await sql.query(
      `insert into background_jobs (id, user_id, kind, title, progress, href)
       values ($1, $2, 'template_distribution', 'Templates for all workspaces', 0, '/super-admin/templates') on conflict do nothing returning id`,
      [id, userId],
    )
    if (begun) await runLater(sql, 'distribute-templates', { id, ...handout }, { key: id })
  })
  return { id }
})
