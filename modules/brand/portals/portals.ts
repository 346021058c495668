import { BookOpen, Globe, Handshake, LayoutPanelTop, Store, type LucideIcon } from 'lucide-react'
import { useLocation } from 'react-router'
import { shopPath } from '~/modules/brand/services/portals/portalAddresses'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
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
/** Shops stand in the same list, and are kept by themselves. */
export const listedTypes = [...portalTypes, 'sales'] as const
export type ListedType = (typeof listedTypes)[number]

const types: Record<string, { icon: LucideIcon; label: Text } | undefined> = {
  brand: { icon: Globe, label: text('portals:portal.types.brand', 'Brand Portal') },
  member: { icon: BookOpen, label: text('portals:portal.types.member', 'Member Portal') },
  partner: { icon: Handshake, label: text('portals:portal.types.partner', 'Partner Portal') },
  sales: { icon: Store, label: text('portals:portal.types.sales', 'Shop') },
}

/** What a kind of portal is called, with its sign in lists. */
export function portalTypeLabel(type: string | null, t: Translate): { icon: LucideIcon; label: string } {
  const known = types[type ?? '']
  return known
    ? { icon: known.icon, label: t(known.label.key, known.label.english) }
    : { icon: LayoutPanelTop, label: t('portals:portal.types.default', 'Portal') }
}

export type PortalState = 'draft' | 'published' | 'changed'

/** Whether visitors see a portal, and whether they see an older one. */
export function portalStateOf({ status, settings }: Pick<StoredPortal, 'status' | 'settings'>): PortalState {
  if (status !== 'published') return 'draft'
  return jsonObject(settings).has_unpublished_changes === true ? 'changed' : 'published'
}

/** A line of the list of portals and shops. */
export type PortalListEntry = Pick<
  StoredPortal,
  'id' | 'name' | 'slug' | 'portal_type' | 'audience_mode' | 'updated_at'
> & {
  state: PortalState
  source: 'portal' | 'sales'
  /** Where visitors find it. */
  portalUrl: string
}

type ListedShop = Pick<SalesPortal, 'id' | 'name' | 'slug' | 'status' | 'access_type' | 'updated_at'>

/** A shop as the list shows it beside portals. */
export const salesPortalToListEntry = ({ status, access_type, ...shop }: ListedShop): PortalListEntry => ({
  ...shop,
  portal_type: 'sales',
  state: status === 'active' ? 'published' : 'draft',
  audience_mode: access_type === 'public' ? 'public' : 'private',
  source: 'sales',
  portalUrl: shopPath(shop.slug ?? ''),
})

const typedLists = /^\/brand\/portals\/(brand|member|partner)(?=\/|$)/

/** Below which address portals are listed and edited, for somebody who is at another one of them. */
export function portalBaseAt(pathname: string): string {
  if (pathname.startsWith('/customers/')) return '/customers/sales/portals'
  return typedLists.exec(pathname)?.[0] ?? '/brand/portals/list'
}

/** The addresses of portals, in the part of the application where the person is. */
export function usePortalRoutes() {
  const { pathname } = useLocation()
  const basePath = portalBaseAt(pathname)
  const salesBase = pathname.startsWith('/customers/') ? '/customers/sales/portals/shop' : '/brand/portals/sales'
  return {
    basePath,
    portalListPath: basePath,
    portalEditorPath: (id: string) => `${basePath}/${id}`,
    /** The kind that the list is about; all of them without one. */
    type: pathname.startsWith('/brand/portals/sales') ? 'sales' : typedLists.exec(basePath)?.[1],
    salesPortalEditorPath: (id: string) => `${salesBase}/${id}`,
  }
}
