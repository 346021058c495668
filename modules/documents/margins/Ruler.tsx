import type { EditorState } from '@tiptap/pm/state'
import { type PointerEvent as PressEvent, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Sheet } from '~/modules/documents/pages/sectionPages'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { paperOf, shownUnit } from '~/shared/writing/document/pageSettings'
import { useObservable } from '~/shared/editor/observable'
import { useTextPart } from '~/shared/writing/editor/textState'
import { dragMargin, dragTabStop, type TabStop } from './rulerMoves'
import { followDrag } from './followDrag'
import { writeMargins } from './useWriteMargin'

type Props = { sheets: Sheet[]; width: number; zoom: number }

const noStops: TabStop[] = []
const stopsAt = ({ selection: { $from } }: EditorState): TabStop[] => $from.parent.attrs.tabStops ?? noStops

/** The margins of the section with the caret, and the tab stops of its paragraph. */
export function Ruler({ sheets, width: widest, zoom }: Props) {
  const { t } = useTranslation('editor')
  const document = useDocumentEditor()
  const { editor, settings } = document
  const now = useObservable(settings)
  const bar = useRef<HTMLDivElement>(null)
  const stops = useTextPart(editor, stopsAt)
  const piece = useTextPart(editor, ({ selection }) => selection.$from.index(0))
  const [dragged, setDragged] = useState<{ side: 'left' | 'right'; marginLeft: number; marginRight: number }>()
  const [moved, setMoved] = useState<TabStop[]>()
  const pages = sheets.findLast((sheet) => sheet.pages.piece <= piece)?.pages ?? sheets[0]?.pages
  if (!pages) return null
  const inch = 96 * zoom
  const [pageWidth] = paperOf(pages.settings)
  const margins = dragged ?? pages.settings
  const unit = shownUnit(now)
  const placeOf = ({ clientX, clientY }: { clientX: number; clientY: number }) => {
    const box = bar.current?.getBoundingClientRect()
    return box && { x: (clientX - box.left) / inch, below: clientY - box.top }
  }

  const startMargin = (event: PressEvent, side: 'left' | 'right') => {
    const { marginLeft, marginRight } = pages.settings
    let next = { side, marginLeft, marginRight }
    setDragged(next)
    // The text in view follows at once, its pages once the pointer is let go.
    const move = (at: PointerEvent) => {
      const place = placeOf(at)
      if (!place) return
      next = dragMargin(next, side, place.x, pageWidth)
      setDragged(next)
    }
    const end = () => {
      setDragged(undefined)
      const changes = { marginLeft: next.marginLeft, marginRight: next.marginRight }
      writeMargins(document, pages.piece, changes)
    }
    followDrag(event, move, end, 'ew-resize')
  }

  const keepStops = (next: TabStop[]) => {
    const { tr, selection, doc } = editor.state
    doc.nodesBetween(selection.from, selection.to, (node, position) => {
      if (node.isTextblock && 'tabStops' in node.attrs)
        tr.setNodeAttribute(position, 'tabStops', next.length > 0 ? next : null)
    })
    editor.view.dispatch(tr)
  }
  const startStop = (event: PressEvent, all: TabStop[], id: string) => {
    let next = all
    setMoved(next)
    const move = (at: PointerEvent) => {
      const place = placeOf(at)
      if (!place) return
      next = dragTabStop(next, id, place, [marginsOf.left, marginsOf.right])
      setMoved(next)
    }
    const end = () => {
      setMoved(undefined)
      keepStops(next)
    }
    followDrag(event, move, end, 'grabbing')
  }
  const marginsOf = { left: margins.marginLeft, right: pageWidth - margins.marginRight }
  const addStop = (event: PressEvent) => {
    const place = placeOf(event)
    if (event.button !== 0 || !place || place.x < marginsOf.left || place.x > marginsOf.right) return
    const id = crypto.randomUUID()
    startStop(event, [...stops, { id, position: Math.round(place.x * 8) / 8 }], id)
  }

  const count = Math.floor(pageWidth * unit.length)
  const paper = editor.view.dom.parentElement
  return (
    <div
      data-beside-text
      className="sticky top-0 z-sticky -mt-6 h-6 text-2xs text-muted-foreground"
      style={{ width: widest * zoom }}
    >
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- margins have fields in the page setup */}
      <div
        ref={bar}
        onPointerDown={addStop}
        title={t('ruler.help', 'Click to set a tab stop')}
        className="relative mx-auto h-full border border-t-0 bg-pressed"
        style={{ width: pageWidth * inch }}
      >
        <div
          className="absolute inset-y-0 bg-card"
          style={{ left: marginsOf.left * inch, right: margins.marginRight * inch }}
        />
        {Array.from({ length: count }, (_, index) => index + 1).map((mark) => (
          <span
            key={mark}
            aria-hidden
            className="tnum pointer-events-none absolute top-0.5 -translate-x-1/2"
            style={{ left: (mark / unit.length) * inch }}
          >
            {mark}
          </span>
        ))}
        {(['left', 'right'] as const).map((side) => (
          <button
            key={side}
            type="button"
            tabIndex={-1}
            aria-label={side === 'left' ? t('ruler.left', 'Left margin') : t('ruler.right', 'Right margin')}
            onPointerDown={(event) => startMargin(event, side)}
            className="absolute inset-y-0 w-3 -translate-x-1/2 cursor-ew-resize touch-none before:absolute before:inset-x-1 before:inset-y-0.5 before:rounded-xs before:bg-primary"
            style={{ left: marginsOf[side] * inch }}
          />
        ))}
        {(moved ?? stops).map(({ id, position }) => (
          <button
            key={id}
            type="button"
            tabIndex={-1}
            aria-label={t('ruler.tabStop', 'Tab stop')}
            title={t('ruler.tabStopHelp', 'Drag it off the ruler to remove it')}
            onPointerDown={(event) => startStop(event, stops, id)}
            className="absolute bottom-0 h-3 w-3 -translate-x-px cursor-grab touch-none border-s-2 border-b-2 border-foreground"
            style={{ left: position * inch }}
          />
        ))}
      </div>
      {dragged && paper && createPortal(<MarginDragGuide {...{ dragged, pages, widest }} />, paper)}
    </div>
  )
}

type GuideProps = {
  dragged: { side: 'left' | 'right'; marginLeft: number; marginRight: number }
  pages: Sheet['pages']
  widest: number
}

/** Marks the dragged margin on the pages, and has the text in view follow it. */
function MarginDragGuide({ dragged: { side, marginLeft, marginRight }, pages, widest }: GuideProps) {
  const inset = (widest - pages.width) / 2
  const left = inset + (side === 'left' ? marginLeft * 96 : pages.width - marginRight * 96)
  return (
    <>
      <style>{`.document-text section { --page-left: ${marginLeft * 96}px !important; --page-right: ${marginRight * 96}px !important }`}</style>
      <div
        aria-hidden
        className="margin-drag-guide pointer-events-none absolute inset-y-0 z-sticky border-s border-dashed border-primary"
        style={{ left }}
      />
    </>
  )
}
