import { useLayoutEffect } from 'react'
import { RootErrorBoundary } from '~/app/src/RootErrorBoundary'
import { SiteApplication, type OpenedPage } from '~/modules/site/services/SiteApplication'
import { keepTyped } from './keepTyped'

/** The website as the build writes it, and as the browser goes on with it. */
export function SiteRoot({ first }: { first: OpenedPage }) {
  useLayoutEffect(() => keepTyped(document), [])
  return (
    <RootErrorBoundary>
      <SiteApplication first={first} />
    </RootErrorBoundary>
  )
}
