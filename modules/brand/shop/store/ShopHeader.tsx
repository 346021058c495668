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
  const light = portal.logo_url
  const dark = portal.logo_url_dark ?? light
  const height = 'h-8 max-w-40 object-contain'
  return (
    <header className="sticky top-0 z-sticky border-b bg-card">
      <div className={classes(shopColumn, 'flex h-14 items-center gap-3')}>
        {light && (
          <img
            src={resolveMediaSrc(light)}
            alt={workspace.name}
            className={classes(height, dark !== light && 'dark:hidden')}
          />
        )}
        {dark && dark !== light && (
          <img src={resolveMediaSrc(dark)} alt={workspace.name} className={classes(height, 'hidden dark:block')} />
        )}
        {!light && (
          <span className={classes('flex min-w-0 items-center gap-3', dark && 'dark:hidden')}>
            {(sign ?? logo) && (
              <img src={resolveMediaSrc(sign ?? logo)} alt="" className="size-8 rounded-sm object-contain" />
            )}
            <span className="truncate font-semibold">{workspace.name}</span>
          </span>
        )}
        <span className="flex-1" />
        {children}
      </div>
    </header>
  )
}
