import { useLayoutEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { fitChangedTexts, type FittedPages } from './fitChangedTexts'

const none: FittedPages['tooLong'] = []

/** Pages with new words as they will be made: these fit where they stand, once their typefaces are there. */
export function useFittedPages(before: DesignPage[], after: DesignPage[]): FittedPages {
  const [fitted, setFitted] = useState<{ of: DesignPage[]; found: FittedPages }>()
  useLayoutEffect(() => {
    let isHere = true
    const fit = () => {
      if (!isHere) return
      const found = fitChangedTexts(before, after)
      flushSync(() => setFitted({ of: after, found }))
    }
    // Nothing can be laid out while React is at work; this comes right after, before anything is seen.
    queueMicrotask(fit)
    document.fonts.addEventListener('loadingdone', fit)
    return () => {
      isHere = false
      document.fonts.removeEventListener('loadingdone', fit)
    }
  }, [before, after])
  return fitted?.of === after ? fitted.found : { pages: after, tooLong: none }
}
