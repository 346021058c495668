import { queryOptions } from '@tanstack/react-query'
import { createContext, useContext } from 'react'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { PortalPage, ShownBlock } from '~/packages/core/portals/portal'

type PortalEvent = 'visit' | 'download' | 'template_use' | 'template_preview' | 'search'

/** How a page was opened: by the end of its address, and by members also as it will be. */
export type PortalAccess = { link: string; isPreview: boolean }

const ask = <Answer>(access: PortalAccess, wish: object) =>
  callAsVisitor<Answer>('/functions/v1/read-public-portal', { ...access, ...wish })

export const publicPortalQuery = (access: PortalAccess) =>
  queryOptions({
    queryKey: ['public-portal', access],
    queryFn: async () => {
      try {
        return await ask<PortalPage>(access, { action: 'view' })
      } catch (error) {
        console.error('[PublicPortal] read-public-portal failed', access, error)
        throw error
      }
    },
    // Links to its files live for four hours.
    staleTime: 3 * 3600_000,
    refetchOnWindowFocus: false,
    retry: (count, error) => count < 1 && !('status' in error && error.status === 404),
  })

export type MoreWish = { block_id: string; parent?: string; search: string; offset: number }

export const moreThingsQuery = (access: PortalAccess, wish: MoreWish) =>
  queryOptions({
    queryKey: ['public-portal', access, wish],
    queryFn: () => ask<ShownBlock>(access, { ...wish, action: 'more' }),
    staleTime: 3 * 3600_000,
  })

/** The whole file behind a thing, for a few minutes. */
export const openThing = (access: PortalAccess, id: string) =>
  ask<{ url: string; name: string }>(access, { action: 'file', thing_id: id })

function sessionId(): string {
  const name = 'portal-visit'
  try {
    const id = sessionStorage.getItem(name) ?? crypto.randomUUID()
    sessionStorage.setItem(name, id)
    return id
  } catch {
    return ''
  }
}

/** Counts what a visitor does. Nobody waits for it, and it fails in silence. */
export function trackPortalEvent({ link, isPreview }: PortalAccess, event_type: PortalEvent): void {
  if (isPreview) return
  callAsVisitor('/functions/v1/track-portal-event', { link, event_type, session_id: sessionId() }).catch(
    () => undefined,
  )
}

/** Whoever looks at the page; nobody while it is being built. */
export const PortalVisitContext = createContext<PortalAccess | undefined>(undefined)
export const usePortalVisit = () => useContext(PortalVisitContext)
