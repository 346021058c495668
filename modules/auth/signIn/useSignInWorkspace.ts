import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { isLocalHost } from '~/packages/core/hosts/hostRegistry'
import { parseWorkspaceSubdomain } from '~/packages/core/hosts/workspaceHost'
import { signInPageQuery } from '~/packages/core/workspace/signInPage'

/** The workspace at whose address somebody signs in, or whose link they followed, if it greets people in its own way. */
export function useSignInWorkspace() {
  const [query] = useSearchParams()
  const [, wanted = ''] = (query.get('redirect') ?? '').split('?')
  const named = query.get('workspace') ?? new URLSearchParams(wanted).get('workspace')
  const { slug, hostname } = parseWorkspaceSubdomain()
  // The host may be a workspace's own domain.
  const address = slug ?? named ?? (isLocalHost(hostname) ? null : hostname)
  return useQuery(signInPageQuery(address)).data ?? undefined
}
