import { createHash, randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { siteOrigin } from '~/packages/core/hosts/siteOrigin'
import { noProject, projectId } from './projects/projectRow'

const body = v.object({
  project_id: projectId,
  role: v.picklist(['viewer', 'editor']),
  /** Null for an access without an end. */
  hours: v.nullable(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(24 * 366))),
  /** The websites that may show it; all of them where none is named. */
  allowed_origins: v.pipe(v.array(v.pipe(v.string(), v.maxLength(300))), v.maxLength(20)),
})

/** Makes the secret with which other websites show one project. It is answered once, and only its hash is kept. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { project_id, role, hours, allowed_origins } = await readBody(call.request, body)
  const origins = allowed_origins.map((site) => {
    const origin = siteOrigin(site)
    if (!origin) throw new FunctionProblem(400, 'This is not the address of a website')
    return origin
  })
  const token = randomBytes(24).toString('base64url')
  const hash = createHash('sha256').update(token).digest('hex')
  // Under the rules of the caller: whoever may not share a project gives nobody access to it.
  const [made] = await call.asCaller((sql) =>
    sql.query<{ id: string; expires_at: string | null }>(
      `insert into embed_access_tokens (workspace_id, project_id, token_hash, external_user_id, role, allowed_origins, expires_at)
       select workspace_id, id, $2, 'website', $3, $4, now() + make_interval(hours => $5)
       from studio_projects where id = $1 and trashed_at is null returning id, expires_at`,
      [project_id, hash, role, origins, hours],
    ),
  )
  if (!made) throw noProject()
  return { ...made, token }
})
