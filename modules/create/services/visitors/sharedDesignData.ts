import { queryOptions } from '@tanstack/react-query'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { contentOf, type DesignContent, metadataOf } from '~/shared/drawing/stored/design'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { threadsOf, type SharedCommentRow } from '~/modules/create/services/comments/designComment'
import { callAsVisitor, visitorHeaders } from '~/packages/core/identity/callAsVisitor'
import { functionsAddress } from '~/packages/db/backendSettings'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { DwellEvent } from './dwellClock'
import type { ShareAccess, SharedDesign } from '~/shared/sharing/openShare'
import type { SharedDesignRow } from './sharedDesign'

export type ShareLinkValidation = {
  success: boolean
  design?: SharedDesignRow
  share_link_id?: string
  allow_download?: boolean
  may_comment?: boolean
  is_discoverable?: boolean
  requires_password?: boolean
  restricted?: boolean
  /** Stands for the password in later requests. */
  grant?: string | null
  /** Why it does not open, in English and as a code. */
  error?: string
  code?: string
}

export const validateShareLink = (token: string, password?: string) =>
  callAsVisitor<ShareLinkValidation>('/rest/v1/rpc/validate_design_share_link', {
    p_token: token,
    p_password: password || null,
    p_ip_address: null,
    p_user_agent: navigator.userAgent,
    p_referrer: document.referrer || null,
    p_country_code: null,
  })

/** Counts a download for the owner. A count that is lost is not missed. */
export function logDownload({ share_token, share_grant }: ShareAccess): void {
  const visit = { p_token: share_token, p_grant: share_grant, p_ip_address: null, p_user_agent: navigator.userAgent }
  void callAsVisitor('/rest/v1/rpc/log_design_share_download', visit).catch(() => undefined)
}

/** Calls a function of shared designs. What it refuses is an error with its status. */
export const callShared = <Answer>(name: string, body: ShareAccess & { [field: string]: unknown }) =>
  callAsVisitor<Answer>(`/functions/v1/${name}`, body)

/** Leaves a line for whoever looks into what a visitor tells; the page says it in its own words. */
const logged = (words: string) => (error: unknown) => {
  console.error(words, error)
  throw error
}

export type ViewerAccess = { canView: boolean; design?: SharedDesignRow }

/** Of a link for invited people: whether the signed-in person is one of them. */
export const checkViewerAccess = (access: ShareAccess) =>
  callShared<ViewerAccess>('check-design-viewer-access', access).catch(logged('Failed to check permissions:'))

type Assets = {
  urls: Record<string, string>
  /** Where the content is loaded from, unless it comes along. */
  content_url?: string | null
  content?: DesignContent
}

async function readContent(address: string, signal: AbortSignal): Promise<DesignContent | DesignContent['pages']> {
  const answer = await fetch(resolveMediaSrc(address), { signal })
  if (!answer.ok) throw new Error(`The content of the design answered ${answer.status}`)
  return answer.json()
}

/** The pages of a shared design, and where the browser loads the files in them. */
export async function resolveSharedAssets(
  design: SharedDesign,
  access: ShareAccess,
  signal: AbortSignal,
): Promise<{ pages: DesignPage[]; urls: Record<string, string> }> {
  const assets = callShared<Assets>('resolve-shared-design-assets', access)
  const { urls, content, content_url } = await assets.catch(logged('Failed to resolve asset URLs:'))
  const resolved = Object.fromEntries(Object.entries(urls).map(([key, url]) => [key, resolveMediaSrc(url)]))
  const pages_json = content_url
    ? await readContent(content_url, signal).catch(logged('Failed to load design content from storage:'))
    : (content ?? design.pages_json)
  const stored = { ...design, pages_json, workspace_id: '', updated_at: '' }
  const metadata = { ...design.designMetadata, ...metadataOf(contentOf(stored)) }
  return { pages: await openDrawings(pagesOf(stored), metadata), urls: resolved }
}

/** What a project holds that is more than pages, as its editor stored it last. */
export async function readSharedContent(
  design: SharedDesign,
  access: ShareAccess,
  signal: AbortSignal,
): Promise<unknown> {
  const { content, content_url } = await callShared<Assets>('resolve-shared-design-assets', access)
  if (!content_url) return content ?? design.stored
  const answer = await fetch(resolveMediaSrc(content_url), { signal })
  if (!answer.ok) throw new Error(`The content of the project answered ${answer.status}`)
  return answer.json()
}

/** The text of a shared document, as it was saved last. */
export async function readSharedText(design: SharedDesign, access: ShareAccess, signal: AbortSignal): Promise<string> {
  const { content, content_url } = await callShared<Assets>('resolve-shared-design-assets', access)
  if (!content && !content_url) return design.text
  const answer = content_url ? await fetch(resolveMediaSrc(content_url), { signal }) : undefined
  const stored: unknown = answer?.ok ? await answer.json() : content
  if (typeof stored === 'object' && stored !== null && 'content' in stored && typeof stored.content === 'string')
    return stored.content
  throw new Error(`The text of the document answered ${answer?.status}`)
}

export type ScreenReaction = { page_id: string; emoji: string; count: number; isMine: boolean }
type Feedback = { comments: SharedCommentRow[]; reactions: ScreenReaction[] }

export const feedbackKey = (access: ShareAccess) => ['shared-design-feedback', access.share_token]

export function feedbackQuery(access: ShareAccess, anonymousId: string | undefined) {
  return queryOptions({
    queryKey: feedbackKey(access),
    queryFn: async () => {
      const said = { ...access, anonymous_id: anonymousId }
      const { comments, reactions } = await callShared<Feedback>('shared-design-feedback', said)
      return { comments: threadsOf(comments), reactions }
    },
    retry: false,
    // Also how an open page learns that its link has ended.
    refetchInterval: 60_000,
  })
}

/** Sent while the page may be closing, so nobody waits for the answer. A lost report is not missed. */
export function postEngagement(access: ShareAccess, events: DwellEvent[]): void {
  const headers = visitorHeaders(getOmnarSession()?.omnar_access_token)
  const body = JSON.stringify({ ...access, events })
  const address = `${functionsAddress}/post-shared-design-engagement`
  void fetch(address, { method: 'POST', headers, body, keepalive: true }).catch(() => undefined)
}
