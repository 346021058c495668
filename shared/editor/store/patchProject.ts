import { omnarFetch } from '~/packages/db/omnarFetch'
import { fetchByAccess } from './externalAccess'

type Caller = { workspaceId?: string | null; region?: string; accessToken?: string }

/** Asks `projects-api` for a change as the signed-in person, or by an access token in their place. */
export const patchProject = (body: object, { workspaceId, region, accessToken }: Caller): Promise<Response> =>
  accessToken
    ? fetchByAccess(accessToken, 'projects-api', { method: 'PATCH', body: JSON.stringify(body) }, region)
    : omnarFetch('projects-api', { method: 'PATCH', tenantId: workspaceId ?? undefined, region, body })
