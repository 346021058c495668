import type { ReactNode } from 'react'
import type { ShopPage } from '~/packages/core/storefront/shop'
import { workspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'

export const shopColumn = 'mx-auto w-full max-w-page px-4 md:px-6'

/** Whose shop it is, at the top of all its pages. */
export function ShopHeader({ page, children }: { page: ShopPage; children?: ReactNode }) {
  const { portal, workspace } = page
  const { sign, logo } = workspaceSigns(workspace)
  const own = portal.logo_url ?? portal.logo_url_dark
  return (
    <header className="sticky top-0 z-sticky border-b bg-card">
      <div className={classes(shopColumn, 'flex h-14 items-center gap-3')}>
        {own ? (
          <>
            <img
              src={resolveMediaSrc(own)}
              alt={workspace.name}
              className={classes('h-8 max-w-40 object-contain', portal.logo_url_dark && 'dark:hidden')}
            />
            {portal.logo_url_dark && portal.logo_url && (
              <img
                src={resolveMediaSrc(portal.logo_url_dark)}
                alt={workspace.name}
                className="hidden h-8 max-w-40 object-contain dark:block"
              />
            )}
          </>
        ) : (
          (sign ?? logo) && (
            <img src={resolveMediaSrc(sign ?? logo)} alt="" className="size-8 rounded-sm object-contain" />
          )
        )}
        <p className="min-w-0 flex-1 truncate font-semibold">{!own && workspace.name}</p>
        {children}
      </div>
    </header>
  )
}
