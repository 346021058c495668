/*
 * Draws the pages that useRowPages gives for one row, and frames them again only when those pages
 * change.
 */
import { useMemo } from 'react'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { type RowOfDraft, useRowPages } from './useRowPages'

/** A row on the pages of the design, as large as there is room. */
export function RowPages(row: RowOfDraft) {
  const pages = useRowPages(row)
  const framed = useMemo(() => pages.map((page) => framedPage(page)), [pages])
  const isSingle = framed.length === 1
  // The cq units measure this box. A page of 600 by 900 is at most 66.7cqh wide, so its height
  // fits, and at most 600px, so it is not enlarged.
  return (
    <div className="flex size-full gap-5 overflow-auto p-4 [container-type:size] lg:flex-col lg:p-7">
      {framed.map((page) => (
        <div
          key={page.id}
          style={{
            width: `min(100cqw, ${(100 * page.width) / page.height}cqh, ${page.width}px)`,
            maxHeight: isSingle ? '100%' : undefined,
          }}
          className="m-auto shrink-0 shadow-md"
        >
          <WholePage page={page} />
        </div>
      ))}
    </div>
  )
}
