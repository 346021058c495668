import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { providersSetUp } from '~/backend/server/connections/clientOf'
import { readContextMemberships } from './identity/contextMemberships'

const change = v.object({ section: v.pipe(v.string(), v.regex(/^[a-z][a-z0-9_]*$/)), value: v.unknown() })

type Stored = { settings: object }

export const servesVisits = true

/** Settings of a workspace for the products that share its identity. PATCH stores one section of them. */
export default edgeFunction(async ({ request, userId, asCaller, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const tenantId = new URL(request.url).searchParams.get('tenant_id')
  const changed = request.method === 'PATCH' ? await readBody(request, change) : undefined
  return asCaller(async (sql) => {
    const memberships = await readContextMemberships(sql)
    const current = memberships.find((membership) => membership.tenant_id === tenantId)
    if (!current) throw new FunctionProblem(403, 'You do not belong to this workspace')
    if (changed) {
      const value = JSON.stringify(changed.value ?? null)
      const [stored] =
        changed.section === 'branding'
          ? await sql.query<Stored>('select save_workspace_branding($1, $2) as settings', [tenantId, value])
          : await sql.query<Stored>('select set_workspace_setting($1, $2, $3) as settings', [
              tenantId,
              changed.section,
              value,
            ])
      return { tenant_id: tenantId, ...stored?.settings }
    }
    return {
      tenant_id: tenantId,
      branding: current.branding,
      integrationProviders: providersSetUp(backend.services),
      memberships: memberships.map(({ tenant_id, branding }) => ({ tenant_id, branding })),
    }
  })
})
