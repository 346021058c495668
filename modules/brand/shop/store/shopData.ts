import { queryOptions } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { OpenedTemplate, ShopOrderAnswer, ShopPage } from '~/packages/core/storefront/shop'
import { httpStatusOf } from '~/packages/db/backendError'
import { localText, tabText } from '~/packages/db/textStore'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'

const call = <Answer>(name: string, body: object) => callAsVisitor<Answer>(`/functions/v1/${name}`, body)

const grantKey = (link: string) => `zorvex:shop-grant:${link}`
/** The browser remembers for a week that somebody knew the password of a shop. */
export const grantOf = (link: string): string | null => localText.get(grantKey(link))

export const shopQuery = (access: LinkAccess) =>
  queryOptions({
    queryKey: ['shop', access],
    queryFn: () => call<ShopPage>('open-sales-portal', { ...access, action: 'view' }),
    // Prices and products are those of the moment.
    staleTime: 20_000,
    retry: (count, error) => count < 2 && ![401, 403, 404].includes(httpStatusOf(error) ?? 0),
  })

type Opening = { success: boolean; code?: string; grant?: string | null }

/** Tries a password; the code with which it was refused, or nothing. */
export async function openShopWith(link: string, p_password: string): Promise<{ problem?: string; grant?: string }> {
  const wish = { p_kind: 'shop', p_address: link, p_password }
  const { success, code, grant } = await callAsVisitor<Opening>('/rest/v1/rpc/open_link', wish)
  if (!success) return { problem: code ?? 'wrong_password' }
  if (grant) localText.set(grantKey(link), grant)
  return { grant: grant ?? undefined }
}

export const templateQuery = (access: LinkAccess, id: string) =>
  queryOptions({
    queryKey: ['shop-template', access, id],
    queryFn: () => call<OpenedTemplate>('open-sales-portal', { ...access, action: 'template', id }),
    staleTime: 3 * 3600_000,
  })

export const openDocument = (access: LinkAccess, id: string) =>
  call<{ url: string; name: string }>('open-sales-portal', { ...access, action: 'document', id })

export const sendOrder = (access: LinkAccess, order: object) =>
  call<ShopOrderAnswer>('place-portal-order', { ...access, ...order })

/** One visit, however many pages of it are looked at. */
function sessionId(): string {
  const name = 'shop-visit'
  const id = tabText.get(name) ?? crypto.randomUUID()
  tabText.set(name, id)
  return id
}

type ShopEvent = 'visit' | 'view' | 'search' | 'add_to_cart' | 'download' | 'template_preview'

/** Counts what a visitor does. Nobody waits for it, and it fails in silence. */
export function trackShopEvent(access: LinkAccess, event_type: ShopEvent, thing_id?: string): void {
  const event = { ...access, place: 'shop', event_type, thing_id, session_id: sessionId() }
  call('track-portal-event', event).catch(() => undefined)
}
