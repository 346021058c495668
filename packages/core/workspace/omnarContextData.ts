import { queryOptions } from '@tanstack/react-query'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText, readJson } from '~/packages/db/textStore'
import { buildStubContext, type OmnarContext } from './omnarContext'

/** This application, as the identity service calls it. */
export const appSlug = 'zorvex'

const storedKey = 'omnar_context_cache'
const minute = 60_000

function storedContext(userId: string, tenantId: string): OmnarContext | undefined {
  const stored = readJson<OmnarContext>(localText.get(storedKey))
  // Who runs the platform may have no workspace.
  return stored?.user.user_id === userId && (stored.current_tenant?.tenant_id ?? '') === tenantId ? stored : undefined
}

export function keepContext(context: OmnarContext): void {
  localText.set(storedKey, JSON.stringify(context))
}

/** The person may not, or no longer, open the workspace. */
class RefusedContext extends Error {}

async function readContext(userId: string, tenantId: string, signal: AbortSignal): Promise<OmnarContext> {
  const query = new URLSearchParams({ ...(tenantId && { tenant_id: tenantId }), app_slug: appSlug })
  const answer = await omnarFetch(`omnar-sdk-context?${query}`, { method: 'GET', userId, tenantId, signal })
  if (answer.status === 403) throw new RefusedContext()
  if (!answer.ok) throw new Error(`The identity context was refused (${answer.status})`)
  const context: OmnarContext = await answer.json()
  keepContext(context)
  return context
}

/** The identity context; while the service is away, the last answer. Who never had one gets a stub, and another try every minute. */
export function omnarContextQuery(userId: string, tenantId: string) {
  return queryOptions({
    queryKey: ['omnar-context', userId, tenantId],
    queryFn: async ({ signal, client, queryKey }) => {
      try {
        return await readContext(userId, tenantId, signal)
      } catch (error) {
        const session = getOmnarSession()
        if (signal.aborted || !session || session.user_id !== userId) throw error
        const stub = buildStubContext({ ...session, tenant_id: tenantId })
        if (error instanceof RefusedContext) return { ...stub, __refused: true as const }
        return client.getQueryData<OmnarContext>(queryKey) ?? storedContext(userId, tenantId) ?? stub
      }
    },
    initialData: () => storedContext(userId, tenantId),
    initialDataUpdatedAt: 0,
    staleTime: 5 * minute,
    // Each reading also notes that the person is at work.
    refetchInterval: ({ state }) => (state.data?.__stub && !state.data.__refused ? minute : 60 * minute),
  })
}
