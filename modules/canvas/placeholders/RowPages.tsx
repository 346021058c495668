import { useEffect, useMemo } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { useFittedPages } from '~/shared/drawing/settling/useFittedPages'
import { useObservable } from '~/shared/editor/observable'
import type { MergeField } from '~/shared/merging/matchColumns'
import { fillingRights } from './fillingRights'
import { fillPages } from './fillPages'
import type { PictureCopies } from './pictureCopies'
import { addressesOfRow, type VariationsDraft, valuesOfRow } from './variations'

type Props = { fields: MergeField[]; draft?: VariationsDraft; copies: PictureCopies; place: number }

/** The pages of the design with the values of a row, as they will be made. */
export function RowPages({ fields, draft, copies, place }: Props) {
  const { design } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const row = draft?.table.rows[place]
  const wanted = row ? addressesOfRow(row, fields, draft.matching).join('\n') : ''
  useEffect(() => {
    if (wanted) void copies.fetch(wanted.split('\n'), true)
  }, [copies, wanted])
  const known = useObservable(copies.copies)
  const matching = draft?.matching
  const filled = useMemo(() => {
    if (!row || !matching) return pages
    // Its pictures come one after the other.
    const mediaAt = known.size > 0 ? copies.mediaAt : undefined
    return fillPages(pages, { values: valuesOfRow(row, matching), mediaAt }, fillingRights(design))
  }, [row, matching, pages, copies, known, design])
  return <PageStrip pages={useFittedPages(pages, filled).pages} />
}

function PageStrip({ pages }: { pages: ReturnType<typeof fillPages> }) {
  const framed = useMemo(() => pages.map((page) => framedPage(page)), [pages])
  const isSingle = framed.length === 1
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
