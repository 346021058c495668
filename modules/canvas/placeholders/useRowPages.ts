import { useEffect, useMemo } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { useFittedPages } from '~/shared/drawing/settling/useFittedPages'
import { useObservable } from '~/shared/editor/observable'
import type { MergeField } from '~/shared/merging/matchColumns'
import { fillingRights } from './fillingRights'
import { fillPages } from './fillPages'
import type { PictureCopies } from './pictureCopies'
import { addressesOfRow, type VariationsDraft, valuesOfRow } from './variations'

export type RowOfDraft = { fields: MergeField[]; draft?: VariationsDraft; copies: PictureCopies; place: number }

/** The pages of the design with the values of a row, as they will be made. */
export function useRowPages({ fields, draft, copies, place }: RowOfDraft): DesignPage[] {
  const { design } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const known = useObservable(copies.copies)
  const row = draft?.table.rows[place]
  const matching = draft?.matching
  const wanted = row && matching ? addressesOfRow(row, fields, matching).join('\n') : ''
  useEffect(() => {
    if (wanted) void copies.fetch(wanted.split('\n'), true)
  }, [copies, wanted])
  const filled = useMemo(() => {
    if (!row || !matching) return pages
    // Its pictures come one after the other.
    const mediaAt = known.size > 0 ? copies.mediaAt : undefined
    return fillPages(pages, { values: valuesOfRow(row, matching), mediaAt }, fillingRights(design))
  }, [row, matching, pages, copies, known, design])
  return useFittedPages(pages, filled).pages
}
