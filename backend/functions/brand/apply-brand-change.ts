import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'

const uuid = v.pipe(v.string(), v.uuid())
const hex = v.pipe(v.string(), v.regex(/^#[\da-f]{6}$/i))
const family = v.pipe(v.string(), v.trim(), v.regex(/^[^"';,<>&{}]{1,200}$/))
const wish = v.union([
  v.object({
    id: uuid,
    workspace_id: uuid,
    /** Of what changed in the brand. */
    name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200)),
    design_ids: v.pipe(v.array(uuid), v.maxLength(5000)),
    /** Published portals, which wear the kit itself. */
    portal_ids: v.optional(v.pipe(v.array(uuid), v.maxLength(500)), []),
    colors: v.optional(v.record(hex, hex), {}),
    fonts: v.optional(v.record(family, family), {}),
    texts: v.optional(v.record(uuid, v.pipe(v.string(), v.maxLength(100_000))), {}),
  }),
  v.object({ id: uuid, workspace_id: uuid, /** The change that is taken back. */ undo: uuid }),
])

/** Carries a change of the brand into chosen designs, or takes it back, while the person does something else. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  const sent = await readBody(request, wish)
  const { id, workspace_id } = sent
  const before = 'undo' in sent ? sent.undo : null
  const name = await asCaller(async (sql) => {
    const [isMember] = await sql.query(`select where $1 in (select my_workspaces('assets', 'contribute'))`, [
      workspace_id,
    ])
    if (!isMember) throw new FunctionProblem(403, 'You may not change the brand here')
    if (!('undo' in sent)) return sent.name
    const [job] = await sql.query<{ title: string }>(
      `select title from background_jobs where id = $1 and workspace_id = $2 and kind = 'brand_change' and result is not null`,
      [before, workspace_id],
    )
    if (!job) throw new FunctionProblem(404, 'There is nothing to take back')
    return job.title
  })
  await asService(async (sql) => {
    const [begun] = await sql.query(
      `insert into background_jobs (id, user_id, workspace_id, kind, title, subtitle, progress, href)
       values ($1::uuid, $2, $3, $5, $4, $6, 0, '/brand/hub?change=' || $1::uuid) on conflict (id) do nothing returning id`,
      [
        id,
        userId,
        workspace_id,
        name,
        ...(before ? ['brand_undo', 'Changes are taken back'] : ['brand_change', 'Designs are updated']),
      ],
    )
    if (begun) await runLater(sql, 'apply-brand-change', { ...sent, user_id: userId })
  })
  return { id }
})
