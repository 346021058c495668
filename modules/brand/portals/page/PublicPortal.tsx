/*
 * Loads a portal by the token in its address and shows it, or a waiting, offline or error screen
 * in its place. The access made from the token drives the query, the count of visits and the
 * context that parts such as `PortalFilm` read. Once the page is there, the icon of the tab and
 * the brand rules follow from its data.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalPage } from '~/packages/core/portals/portal'
import { workspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { brandRules } from '~/shared/brand/brandRules'
import { ErrorState } from '~/shared/ui/ErrorState'
import { PortalView } from './PortalView'
import { PortalVisitContext, publicPortalQuery, trackPortalEvent, type PortalAccess } from './publicPortal'
import { colorsOfKit, paintPortal } from './portalLook'

/**
 * The mere presence of `preview` counts, so `?preview=0` is a preview as well.
 */
const accessOf = (token: string): PortalAccess => ({
  link: decodeURIComponent(token),
  isPreview: new URLSearchParams(location.search).has('preview'),
})

/** What the browser's tab shows: the small sign of the portal, else that of the workspace. */
function iconOf(page: PortalPage | undefined): string {
  const { sign, logo } = workspaceSigns(page?.workspace ?? {})
  // An empty `favicon_url` gives way to the sign, and a sign that is null or undefined to the
  // logo. Before the page has arrived, the answer comes from an empty workspace.
  return resolveMediaSrc((page?.portal.favicon_url || sign) ?? logo)
}

/** A portal of the brand, for whoever has its address. */
export function PublicPortal({ token }: { token: string }) {
  const { t } = useTranslation('portals')
  // Made once and kept, as a new object at each render would run the visit effect below again. A
  // changed token is therefore not noticed without a new mount.
  const [access] = useState(() => accessOf(token))
  const query = useQuery(publicPortalQuery(access))
  const { data: page, error } = query
  const isThere = page !== undefined
  // Depends on whether there is a page and not on the page itself, so a refetch that brings new
  // data does not count as another visit.
  useEffect(() => {
    if (isThere) trackPortalEvent(access, 'visit')
  }, [isThere, access])
  const icon = iconOf(page)
  useEffect(() => {
    // Browsers would choose among several as they like.
    const [first, ...others] = document.querySelectorAll<HTMLLinkElement>('link[rel="icon"]')
    // Without an icon of the portal, or without a link to change, the icons of the document stay
    // as they are.
    if (!icon || !first) return
    for (const other of others) other.remove()
    // The old type described the old file, and the new icon may have another format.
    first.removeAttribute('type')
    first.href = icon
  }, [icon])
  // Asks for the data before the error: when a later refetch fails, the query keeps the page it
  // had, and visitors go on seeing it.
  if (!page) {
    // Only a 404 is told as offline. Other errors, also those without a status, offer to try
    // again.
    const isGone = error !== null && 'status' in error && error.status === 404
    return (
      <main className="flex min-h-dvh items-center justify-center bg-card px-5 py-12 text-center">
        <title>{t('portal.types.default', 'Portal')}</title>
        {isGone ? (
          <h1 className="text-lg">{t('portal.offline', 'This page is not online at the moment.')}</h1>
        ) : error ? (
          <ErrorState title={t('portal.failed', 'The page could not be loaded')} onRetry={() => void query.refetch()} />
        ) : (
          <Waiting />
        )}
      </main>
    )
  }
  const { portal, workspace, kit } = page
  return (
    <PortalVisitContext value={access}>
      <title>{`${portal.name} · ${workspace.name}`}</title>
      {access.isPreview && <meta name="robots" content="noindex" />}
      <style>{brandRules(paintPortal(colorsOfKit(kit), workspace.color).button)}</style>
      <PortalView page={page} />
    </PortalVisitContext>
  )
}

/**
 * Grey shapes in place of the page, hidden from screen readers as they say nothing.
 */
const Waiting = () => (
  <div aria-hidden className="grid w-full max-w-page animate-skeleton gap-6">
    <div className="h-80 rounded-lg bg-muted" />
    <div className="grid grid-cols-3 gap-5">
      {[1, 2, 3].map((tile) => (
        <div key={tile} className="h-40 rounded-lg bg-muted" />
      ))}
    </div>
  </div>
)
