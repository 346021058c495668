import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { tabText } from '~/packages/db/textStore'
import { normalizeSharedDesign, type ShareAccess, type SharedDesign } from './sharedDesign'
import { checkViewerAccess, validateShareLink } from './sharedDesignData'

export type OpenShare = {
  state: 'open'
  design: SharedDesign
  access: ShareAccess
  shareLinkId: string
  allowDownload: boolean
  mayComment: boolean
  isDiscoverable: boolean
}

export type ShareState =
  | OpenShare
  /** `problem` is the code of why the last try failed. */
  | { state: 'password'; problem?: string }
  /** Only for invited people, of whom the visitor is none, or not signed in. */
  | { state: 'invited only' }
  | { state: 'ended' }
  | { state: 'refused'; error?: string }

const grantKey = (token: string) => `zorvex:share_grant:${token}`

async function openShare(token: string, password?: string): Promise<ShareState> {
  // Who has typed the password is not asked again before the tab is closed.
  const answer = await validateShareLink(token, password ?? tabText.get(grantKey(token)) ?? undefined)
  const { success, requires_password, restricted, error, code, grant, share_link_id = '' } = answer
  if (requires_password) return { state: 'password', problem: password && code }
  if (code === 'invited_only') return { state: 'invited only' }
  if (grant) tabText.set(grantKey(token), grant)
  if (code === 'ended') return { state: 'ended' }
  if (!success && !restricted) return { state: 'refused', error }
  const access = { share_token: token, share_grant: grant }
  const design = restricted ? (await checkViewerAccess(access)).design : answer.design
  if (!design) return { state: 'invited only' }
  return {
    state: 'open',
    design: normalizeSharedDesign(design),
    access,
    shareLinkId: share_link_id,
    allowDownload: answer.allow_download === true,
    mayComment: answer.may_comment === true,
    isDiscoverable: answer.is_discoverable === true,
  }
}

/** Opens the link of an address, and again with the password that somebody types. */
export function useShareLinkValidation(token: string) {
  const [password, setPassword] = useState<string>()
  const queryClient = useQueryClient()
  const queryKey = ['shared-design', token]
  const validation = useQuery({
    queryKey: [...queryKey, password],
    queryFn: () => openShare(token, password),
    staleTime: Infinity,
    gcTime: 0,
    // The prompt stays while a password is tried.
    placeholderData: (before) => before,
  })
  return {
    share: validation.data,
    hasFailed: validation.isError,
    isValidating: validation.isFetching,
    submitSharePassword(typed: string) {
      if (typed === password) void validation.refetch()
      else setPassword(typed)
    },
    /** After a refusal: the link may have ended, or the proof of the password is too old. */
    validateAgain: () => void queryClient.invalidateQueries({ queryKey }),
  }
}
