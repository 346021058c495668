import { hashOf } from '~/backend/functions/core/mcp/assistants'
import { namedWorkspace, providerFor, type Provider } from '~/backend/functions/core/ai/provider'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { allowLong } from '~/backend/server/readText'

/** Who asks the gateway, and who pays. */
export type Asker = {
  /** None for operators and applications: the platform pays for them. */
  workspaceId: string | null
  personId: string | null
  /** What an application is called that came with a token of its own. */
  application: string | null
  /** Whoever runs the platform, and has a role that opens its figures. */
  isOperator: boolean
}

export type GatewayCall = FunctionCall & { asker: Asker }

/** The application that holds a token, as long as that holds. */
export async function findApplication(
  token: string | undefined,
  { backend }: Pick<FunctionCall, 'backend'>,
): Promise<Asker | undefined> {
  if (!token?.startsWith('zvx_')) return undefined
  const [found] = await backend.database.query<{ name: string }>(
    `update service_tokens set last_used_at = now()
     where token_hash = $1 and permissions ? 'gateway' and expires_at > now() returning name`,
    [hashOf(token)],
  )
  return found && { workspaceId: null, personId: null, application: found.name, isOperator: false }
}

const requests = limiter(120, 60_000)
export const requestsPerMinute = 120

/** Members ask for a workspace that they name, operators also for the platform, and applications with the token that they were given. */
export async function findAsker(
  call: Pick<FunctionCall, 'request' | 'userId' | 'caller' | 'asCaller' | 'backend'>,
): Promise<Asker> {
  const { request, userId, asCaller } = call
  if (!userId) {
    const application = await findApplication(request.headers.get('authorization')?.replace(/^Bearer /i, ''), call)
    if (!application) throw new FunctionProblem(401, 'Not authenticated — please sign in')
    allowLong(request)
    return application
  }
  const named = namedWorkspace(call)
  const [place] = await asCaller((sql) =>
    sql.query<{ isOperator: boolean; isMember: boolean }>(
      `select operator_may('figures.view') as "isOperator", exists (select from my_workspaces() id where id::text = $1) as "isMember"`,
      [named],
    ),
  )
  if (!place?.isMember && !place?.isOperator) throw new FunctionProblem(403, 'You do not belong to this workspace')
  const { isOperator, isMember } = place
  return { workspaceId: isMember ? named : null, personId: userId, application: null, isOperator }
}

/** Nobody asks more often than people do, whatever their programs try. */
export function takeRequest({ personId, application }: Asker): void {
  if (!requests.take(personId ?? `application ${application}`)) {
    throw new FunctionProblem(429, 'Too many AI requests. Wait a minute')
  }
}

export function requireOperator({ asker }: GatewayCall): void {
  if (!asker.isOperator) throw new FunctionProblem(403, 'Only the people who run the platform may do this')
}

/** The AI service, at the cost of whoever asks. */
export const gatewayProvider = ({ asker, backend }: Pick<GatewayCall, 'asker' | 'backend'>): Provider | undefined =>
  providerFor(asker.workspaceId, backend.database, 'ai-gateway', { application: asker.application ?? undefined })

/** The same for what nothing here can stand in for. */
export function requireProvider(call: GatewayCall): Provider {
  const provider = gatewayProvider(call)
  if (provider) return provider
  throw new FunctionProblem(503, 'No AI provider is connected. Whoever runs this copy sets AI_GATEWAY_URL.')
}
