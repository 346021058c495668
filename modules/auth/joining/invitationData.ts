import { queryOptions } from '@tanstack/react-query'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

export type OfferedWorkspace = { id: string; name: string; slug: string | null; logo_url: string | null }

export type Invitation = Exclude<FunctionAnswer<'invitation-details'>, { status: 'unknown' }>

/** What an invitation offers and from whom, read before anybody signs in. */
export function invitationQuery(token: string) {
  return queryOptions({
    queryKey: ['invitation', token],
    queryFn: () => callFunction('invitation-details', { invitation_token: token }),
  })
}

export const acceptInvitation = (token: string) =>
  callFunction('accept-invitation', {
    invitation_token: token,
  })

export type JoinLink = Exclude<FunctionAnswer<'join-link-details'>, { status: 'unknown' }>

const pause = 3000

/** What a join link offers. While a request waits it is asked again, so that the page goes on once somebody decides. */
export function joinLinkQuery(code: string, userId: string | undefined) {
  return queryOptions({
    queryKey: ['join-link', code, userId],
    queryFn: () => callFunction('join-link-details', { code }),
    refetchInterval: ({ state: { data } }) =>
      data?.status === 'open' && data.standing === 'requested' ? pause : false,
  })
}

export const joinByLink = (code: string) => callFunction('join-workspace', { code })
