import { RootErrorBoundary } from '~/app/src/RootErrorBoundary'
import { SiteApplication, type OpenedPage } from '~/modules/site/services/SiteApplication'

/** The website as the build writes it, and as the browser goes on with it. */
export const SiteRoot = ({ first }: { first: OpenedPage }) => (
  <RootErrorBoundary>
    <SiteApplication first={first} />
  </RootErrorBoundary>
)
