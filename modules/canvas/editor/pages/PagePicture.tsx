import { memo, useDeferredValue } from 'react'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type PageNumber, WholePage } from '~/shared/drawing/page/WholePage'

type Props = PageNumber & { page: DesignPage }

/** A page as a small picture. It follows the work on the page, but never holds it up. */
export const PagePicture = memo(function PagePicture({ page, slideIndex, slideCount }: Props) {
  const drawn = useDeferredValue(page)
  return (
    <div inert aria-hidden="true">
      <WholePage page={drawn} number={{ slideIndex, slideCount }} />
    </div>
  )
})
