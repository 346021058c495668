import { isHostUnder } from '~/packages/core/hosts/hostRegistry'
import { readTieredHosts } from '~/packages/core/hosts/tieredHosts'
import { isTrustedUrl } from '~/packages/core/hosts/trustedHosts'
import {
  buildWorkspaceHost,
  keptHostMiddleLabels,
  parseWorkspaceSubdomain,
  validateWorkspaceSlug,
  type HostedWorkspace,
} from '~/packages/core/hosts/workspaceHost'
import { tokensToHandOver, type HandedTokens } from '~/modules/auth/services/signIn/tokensToHandOver'
import { backendClient } from '~/packages/db/backendClient'
import { platformDomain } from '~/packages/db/backendSettings'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { enterNewWorkspace } from './enterNewWorkspace'
import { keepWelcome } from './welcomeRecord'

/** What the backend says of a workspace that somebody has joined or asked to join. */
export type JoinedWorkspace = {
  workspace_id: string
  workspace_name: string
  slug: string | null
  welcome_video_url?: string | null
}

/** Has the workspace greet the person when they first work there. */
export function prepareWelcome({ workspace_id, workspace_name, welcome_video_url }: JoinedWorkspace): void {
  const userId = getOmnarSession()?.user_id
  if (!userId) return
  const url = welcome_video_url ?? undefined
  keepWelcome(userId, { workspaceId: workspace_id, workspaceName: workspace_name, url })
}

/**
 * The workspace's own host with the person's sign-in, which no server sees in the fragment. Undefined where the host is
 * none of the platform's: its name is made of words that others may write.
 */
export function handOverAddress(
  workspace: HostedWorkspace,
  tieredEnabled: boolean,
  currentHost: string,
  tokens: HandedTokens | null,
): string | undefined {
  if (validateWorkspaceSlug(workspace.slug)) return undefined
  const domain = workspace.platformDomain || platformDomain
  const { slug } = parseWorkspaceSubdomain(currentHost)
  const preserveMiddleParts = keptHostMiddleLabels(currentHost, slug, domain)
  const url = URL.parse(
    `https://${buildWorkspaceHost({ ...workspace, tieredEnabled, preserveMiddleParts, currentHost })}`,
  )
  if (!url || !isTrustedUrl(url.href)) return undefined
  url.pathname = '/home'
  if (tokens) url.hash = new URLSearchParams({ ...tokens, token_type: 'bearer', type: 'join_workspace' }).toString()
  return url.href
}

async function ownHostOf(workspaceId: string): Promise<string | undefined> {
  const { data: row } = await backendClient
    .from('workspaces')
    .select('slug, platform_domain, subdomain_suffix, is_enterprise')
    .eq('id', workspaceId)
    .maybeSingle()
  if (!row?.slug) return undefined
  const { slug, platform_domain: domain, subdomain_suffix: subdomainSuffix, is_enterprise: isEnterprise } = row
  const workspace = { slug, platformDomain: domain, subdomainSuffix, isEnterprise }
  // Without them the person signs in once more.
  const tokens = await tokensToHandOver().catch(() => null)
  return handOverAddress(workspace, await readTieredHosts(), location.hostname, tokens)
}

/** Leaves for the workspace that the person is now a member of: on its own host, where workspaces have hosts. */
export async function redirectToJoinedWorkspace(workspaceId: string): Promise<void> {
  await enterNewWorkspace(workspaceId)
  const hasHosts = isHostUnder(location.hostname, platformDomain)
  location.assign((hasHosts && (await ownHostOf(workspaceId))) || '/home')
}
