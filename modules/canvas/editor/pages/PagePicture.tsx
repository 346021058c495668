import { memo, useDeferredValue } from 'react'
import type { DesignPage } from '~/modules/create/services/page/designPage'
import { StaticPageView } from '~/modules/create/services/page/StaticPageView'

/** A page as a small picture. It follows the work on the page, but never holds it up. */
export const PagePicture = memo(function PagePicture({ page }: { page: DesignPage }) {
  const { elements, width, height, background } = useDeferredValue(page)
  return (
    <div inert aria-hidden="true">
      <StaticPageView elements={elements} canvasWidth={width} canvasHeight={height} background={background} />
    </div>
  )
})
