import { type RefObject, useLayoutEffect, useState } from 'react'
import { fitChangedTexts } from '~/modules/create/services/placeholders/heightOfFilled'
import { fittedHeight } from '~/shared/drawing/elements/text/fittedHeight'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { FilledIn } from './filledTemplate'

/** The page that is drawn in a place. Texts are as high as their new lines, once the browser has laid these out. */
export function useFittedPage({ before, page }: FilledIn, place: RefObject<HTMLElement | null>): DesignPage {
  const [fitted, setFitted] = useState<{ of: DesignPage; page: DesignPage }>()
  useLayoutEffect(() => {
    const fit = () => {
      const [next = page] = fitChangedTexts([before], [page], (element) => {
        const box = place.current?.querySelector(`[data-element-id="${CSS.escape(element.id)}"]`)
        return box ? fittedHeight(element, box) : undefined
      })
      const isOther = next.elements.some((element, at) => element !== page.elements[at])
      setFitted((last) => (isOther ? { of: page, page: next } : last?.of === page ? undefined : last))
    }
    fit()
    // Lines break elsewhere once their typeface is there.
    document.fonts.addEventListener('loadingdone', fit)
    return () => document.fonts.removeEventListener('loadingdone', fit)
  }, [before, page, place])
  return fitted?.of === page ? fitted.page : page
}
