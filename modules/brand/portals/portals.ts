import { BookOpen, Globe, Handshake, LayoutPanelTop, type LucideIcon } from 'lucide-react'
import { useLocation } from 'react-router'
import type { PortalZone } from '~/packages/core/portals/portal'
import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import type { Database } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export type StoredPortal = Database['public']['Tables']['portals']['Row']
export type OpenedPortal = StoredPortal & {
  zones: PortalZone[]
  /** How visitors find it until it is published anew. */
  present: Pick<StoredPortal, 'slug' | 'audience_mode'>
}

/** A portal as it is being written: its address and audience, too, are new to visitors once it is published. */
export function openedPortal(stored: StoredPortal, zones: PortalZone[]): OpenedPortal {
  const { slug, audience_mode } = jsonObject(stored.next_entrance)
  return {
    ...stored,
    slug: jsonText(slug) || stored.slug,
    audience_mode: jsonText(audience_mode) || stored.audience_mode,
    present: { slug: stored.slug, audience_mode: stored.audience_mode },
    zones,
  }
}

export const portalTypes = ['brand', 'member', 'partner'] as const
export type PortalType = (typeof portalTypes)[number]

const types: Record<string, { icon: LucideIcon; label: Text } | undefined> = {
  brand: { icon: Globe, label: text('portals:portal.types.brand', 'Brand Portal') },
  member: { icon: BookOpen, label: text('portals:portal.types.member', 'Member Portal') },
  partner: { icon: Handshake, label: text('portals:portal.types.partner', 'Partner Portal') },
}

/** What a kind of portal is called, with its sign in lists. */
export function portalTypeLabel(type: string | null, t: Translate): { icon: LucideIcon; label: string } {
  const known = types[type ?? '']
  return known
    ? { icon: known.icon, label: t(known.label.key, known.label.english) }
    : { icon: LayoutPanelTop, label: t('portals:portal.types.default', 'Portal') }
}

export const portalPath = (slug: string) => `/p/portal/${encodeURIComponent(slug)}`

export type PortalState = 'draft' | 'published' | 'changed'

/** Whether visitors see a portal, and whether they see an older one. */
export function portalStateOf({ status, settings }: Pick<StoredPortal, 'status' | 'settings'>): PortalState {
  if (status !== 'published') return 'draft'
  return jsonObject(settings).has_unpublished_changes === true ? 'changed' : 'published'
}

/** A name as it can stand in an address: "Press kit" as `press-kit`. */
export const slugOfName = (name: string): string =>
  name
    .toLowerCase()
    .replaceAll('ø', 'o')
    .replaceAll('æ', 'ae')
    .replaceAll('ß', 'ss')
    .normalize('NFKD')
    .replaceAll(/[\u0300-\u036f]/g, '')
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '')

const typedLists = /^\/brand\/portals\/(brand|member|partner)(?=\/|$)/

/** Below which address portals are listed and edited, for somebody who is at another one of them. */
export function portalBaseAt(pathname: string): string {
  if (pathname.startsWith('/customers/')) return '/customers/sales/portals'
  return typedLists.exec(pathname)?.[0] ?? '/brand/portals/list'
}

/** The addresses of portals, in the part of the application where the person is. */
export function usePortalRoutes() {
  const basePath = portalBaseAt(useLocation().pathname)
  return {
    basePath,
    portalListPath: basePath,
    portalEditorPath: (id: string) => `${basePath}/${id}`,
    /** The kind that the list is about; all of them without one. */
    type: typedLists.exec(basePath)?.[1],
  }
}
