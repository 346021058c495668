import { useEffect, useState } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { loadPageFonts } from '~/shared/drawing/page/loadPageFonts'
import { fitChangedTexts } from '~/shared/drawing/settling/fitChangedTexts'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import { fillingRights } from './fillingRights'
import { fillPages } from './fillPages'
import { type Row, type VariationsDraft, valuesOfRow } from './variations'

/** Where the texts of a row find no room: the place of the page. */
type Found = ReadonlyMap<number, number>

/** Rows stay the same objects for as long as nobody corrects them: then each is looked at once. */
const known = new WeakMap<Row, { pages: DesignPage[]; matching: object; page: number | undefined }>()

/**
 * Rows whose words don't fit the design, however small. Looking at many takes a while, and goes on beside the rest. With `lookAgain`
 * nobody knows about all of them, as looking has failed.
 */
export function useTooLongRows({ table: { rows }, matching, leftOut }: VariationsDraft): {
  tooLong: Found
  lookAgain?: () => void
} {
  const { design } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const [found, setFound] = useState<Found>(new Map())
  const [tries, setTries] = useState(0)
  const [failed, setFailed] = useState<number>()
  useEffect(() => {
    const stopping = new AbortController()
    const { signal } = stopping
    const rights = fillingRights(design)
    const look = async () => {
      const breathe = createBreather(signal)
      await loadPageFonts(pages)
      const next = new Map<number, number>()
      for (const [place, row] of rows.entries()) {
        let of = known.get(row)
        if (of?.pages !== pages || of.matching !== matching) {
          // oxlint-disable-next-line no-await-in-loop -- row by row
          await breathe()
          signal.throwIfAborted()
          const { tooLong } = fitChangedTexts(pages, fillPages(pages, { values: valuesOfRow(row, matching) }, rights))
          const [first] = tooLong
          of = { pages, matching, page: first && pages.findIndex(({ id }) => id === first.pageId) }
          known.set(row, of)
        }
        if (of.page !== undefined && !leftOut.includes(place)) next.set(place, of.page)
      }
      setFound(next)
      setFailed(undefined)
    }
    look().catch((error: unknown) => {
      if (signal.aborted) return
      console.warn('[variations]', error)
      setFailed(tries)
    })
    return () => stopping.abort()
  }, [rows, matching, leftOut, pages, design, tries])
  return { tooLong: found, ...(failed === tries && { lookAgain: () => setTries(tries + 1) }) }
}
