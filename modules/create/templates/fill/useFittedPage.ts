import { useMemo } from 'react'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { useFittedPages } from '~/shared/drawing/settling/useFittedPages'
import type { FilledIn } from './filledTemplate'

/** The page as it will be made. */
export function useFittedPage({ before, page }: FilledIn): DesignPage {
  const [former, filled] = useMemo(() => [[before], [page]], [before, page]) as [DesignPage[], DesignPage[]]
  return useFittedPages(former, filled).pages[0] ?? page
}
