import { openWithPassword, useLinkOpening } from '~/shared/sharing/useLinkOpening'
import { normalizeSharedDesign } from '~/modules/create/services/visitors/sharedDesign'
import type { OpenShare } from '~/shared/sharing/openShare'
import { checkViewerAccess, validateShareLink } from '~/modules/create/services/visitors/sharedDesignData'

export type ShareState =
  | OpenShare
  /** `problem` is the code of why the last try failed. */
  | { state: 'password'; problem?: string }
  /** Only for invited people, of whom the visitor is none, or not signed in. */
  | { state: 'invited only' }
  | { state: 'ended' }
  | { state: 'refused'; error?: string }

async function openShare(token: string, password?: string): Promise<ShareState> {
  const answer = await openWithPassword(token, password, (known) => validateShareLink(token, known))
  const { success, requires_password, restricted, error, code, grant, share_link_id = '' } = answer
  if (requires_password) return { state: 'password', problem: code }
  if (code === 'invited_only') return { state: 'invited only' }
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
  const { answer, isOpening, enterPassword, openAgain, hasFailed } = useLinkOpening(
    ['shared-design', token],
    (password) => openShare(token, password),
  )
  return {
    share: answer,
    hasFailed,
    isValidating: isOpening,
    submitSharePassword: enterPassword,
    validateAgain: openAgain,
  }
}
