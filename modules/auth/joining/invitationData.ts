import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import type { JoinedWorkspace } from '~/modules/auth/services/joining/joinedWorkspace'

export type OfferedWorkspace = { id: string; name: string; slug: string | null; logo_url: string | null }

export type Invitation = {
  status: 'open' | 'accepted' | 'withdrawn' | 'expired'
  email: string
  role: string
  message: string | null
  banner_url: string | null
  workspace: OfferedWorkspace
  inviter: { display_name: string | null; email: string | null } | null
}

type Joined<Refusal extends string> =
  | ({ status: 'ok' | 'accepted' } & JoinedWorkspace)
  | ({ status: Refusal } & JoinedWorkspace)

/** What an invitation offers and from whom, read before anybody signs in. */
export function invitationQuery(token: string) {
  return queryOptions({
    queryKey: ['invitation', token],
    queryFn: () => callFunction<Invitation | { status: 'unknown' }>('invitation-details', { invitation_token: token }),
  })
}

export const acceptInvitation = (token: string) =>
  callFunction<Joined<'other_address' | 'withdrawn' | 'expired' | 'unknown'>>('accept-invitation', {
    invitation_token: token,
  })

/** How the person who asks stands to the workspace of a join link. */
export type JoinStanding = 'accepted' | 'requested' | 'denied' | 'other_domain'

export type JoinLink = {
  status: 'open'
  role: string
  require_approval: boolean
  signup_heading: string | null
  signup_subtext: string | null
  workspace: OfferedWorkspace
  standing: JoinStanding | null
}

const pause = 3000

/** What a join link offers. While a request waits it is asked again, so that the page goes on once somebody decides. */
export function joinLinkQuery(code: string, userId: string | undefined) {
  return queryOptions({
    queryKey: ['join-link', code, userId],
    queryFn: () => callFunction<JoinLink | { status: 'unknown' }>('join-link-details', { code }),
    refetchInterval: ({ state: { data } }) =>
      data?.status === 'open' && data.standing === 'requested' ? pause : false,
  })
}

export const joinByLink = (code: string) =>
  callFunction<Joined<'requested' | 'denied' | 'other_domain' | 'unknown'>>('join-workspace', { code })
