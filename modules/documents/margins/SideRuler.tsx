import { type PointerEvent as PressEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createPageNumberLookup } from '~/modules/documents/pages/pageBreaks'
import type { Sheet } from '~/modules/documents/pages/sectionPages'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { paperOf, shownUnit } from '~/shared/writing/document/pageSettings'
import { useObservable } from '~/shared/editor/observable'
import { useTextPart } from '~/shared/writing/editor/textState'
import { followDrag } from './followDrag'
import { dragMargin } from './rulerMoves'
import { writeMargins } from './useWriteMargin'

/** The upper and the lower margin of the page with the caret, beside it. */
export function SideRuler({ sheets, zoom }: { sheets: Sheet[]; zoom: number }) {
  const { t } = useTranslation('editor')
  const document = useDocumentEditor()
  const { editor, settings } = document
  const unit = shownUnit(useObservable(settings))
  const bar = useRef<HTMLDivElement>(null)
  const page = useTextPart(editor, ({ selection }) => createPageNumberLookup(editor)(selection.from))
  const [dragged, setDragged] = useState<{ marginTop: number; marginBottom: number }>()
  const sheet = sheets[Math.min(Math.max(page, 1), sheets.length) - 1]
  if (!sheet) return null
  const { pages, top } = sheet
  const inch = 96 * zoom
  const [, length] = paperOf(pages.settings)
  const { marginTop, marginBottom } = dragged ?? pages.settings

  const start = (event: PressEvent, side: 'top' | 'bottom') => {
    let next = { marginTop, marginBottom }
    setDragged(next)
    const move = ({ clientY }: PointerEvent) => {
      const box = bar.current?.getBoundingClientRect()
      if (box) setDragged((next = dragMargin(next, side, (clientY - box.top) / inch, length)))
    }
    const end = () => {
      setDragged(undefined)
      writeMargins(document, pages.piece, next)
    }
    followDrag(event, move, end, 'ns-resize')
  }
  const sides = [
    { side: 'top' as const, at: marginTop, label: t('ruler.top', 'Top margin') },
    { side: 'bottom' as const, at: length - marginBottom, label: t('ruler.bottom', 'Bottom margin') },
  ]
  return (
    <div
      ref={bar}
      data-beside-text
      className="absolute end-full me-1 w-5 border bg-pressed text-2xs text-muted-foreground"
      style={{ top: top * zoom, height: length * inch }}
    >
      <div className="absolute inset-x-0 bg-card" style={{ top: marginTop * inch, bottom: marginBottom * inch }} />
      {Array.from({ length: Math.floor(length * unit.length) }, (_, index) => index + 1).map((mark) => (
        <span
          key={mark}
          aria-hidden
          className="tnum pointer-events-none absolute inset-x-0 -translate-y-1/2 text-center"
          style={{ top: (mark / unit.length) * inch }}
        >
          {mark}
        </span>
      ))}
      {sides.map(({ side, at, label }) => (
        <button
          key={side}
          type="button"
          tabIndex={-1}
          aria-label={label}
          onPointerDown={(event) => start(event, side)}
          className="absolute inset-x-0 h-3 -translate-y-1/2 cursor-ns-resize touch-none before:absolute before:inset-x-0.5 before:inset-y-1 before:rounded-xs before:bg-primary"
          style={{ top: at * inch }}
        />
      ))}
      {dragged &&
        sides.map(({ side, at }) => (
          <div
            key={side}
            aria-hidden
            className="pointer-events-none absolute start-full z-sticky border-t border-dashed border-primary"
            style={{ top: at * inch, width: pages.width * zoom }}
          />
        ))}
    </div>
  )
}
