import { type CSSProperties, type MouseEvent, useEffect, useMemo, useRef } from 'react'
import { CommentsBeside } from '~/modules/documents/comments/CommentsBeside'
import { Passages } from '~/modules/documents/comments/Passages'
import { MarginEditor } from '~/modules/documents/margins/MarginEditor'
import { Ruler } from '~/modules/documents/margins/Ruler'
import { SideRuler } from '~/modules/documents/margins/SideRuler'
import { LateNameCards } from '~/modules/documents/mentions/LateNameCards'
import { layOutPages } from '~/modules/documents/pages/pageBreaks'
import { sectionPages, sheetsOf } from '~/modules/documents/pages/sectionPages'
import { PageSheets } from '~/modules/documents/pages/PageSheets'
import { lineSelector } from '~/modules/documents/schema/references/listing'
import { Gridlines } from '~/modules/documents/view/Gridlines'
import { useProofing } from '~/modules/documents/view/useProofing'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { useDocumentEditor } from './DocumentEditorContext'
import { TextHelpers } from './TextHelpers'
import { TextStyles } from './TextStyles'
import { useMountedText } from './useMountedText'
import { focusEdge, writeBelow } from './writeBelow'

/** Whether something of the text is there, not the room between two pages. */
const isWritten = (target: Element) =>
  target.closest('section > *') !== null && !target.closest('[data-page-spacer]') && !target.matches(lineSelector)

/** So long a text waits for its typefaces, in milliseconds. */
const patience = 1000

/** The sheets with the text on them. */
export function DocumentStage({ zoom }: { zoom: number }) {
  const { editor, settings: paper, name, mode, view, discussion } = useDocumentEditor()
  const { isOpen: isDiscussing } = useObservable(discussion)
  const settings = useObservable(paper)
  const isWriting = useObservable(mode) !== 'viewing'
  const looks = useObservable(view)
  const isRunning = looks.layoutMode === 'continuous' || looks.immersion === 'reading'
  const first = useMemo(() => sectionPages(settings, {}), [settings])
  const planned = useObservable(editor.storage.pageBreakSpacer.pages).sheets
  // Before the text has found its place there is one.
  const sheets = useMemo(() => (planned.length > 0 ? planned : sheetsOf(first, [])), [planned, first])
  const hasRuler = looks.showRuler && isWriting
  const scroller = useRef<HTMLDivElement>(null)
  const place = useMountedText(editor)
  useProofing()
  useEffect(() => {
    const layOut = () => layOutPages(editor, settings, isRunning)
    const isLong = editor.state.doc.maybeChild(1)?.type.name === 'section'
    if (editor.storage.pageBreakSpacer.enabled || !isLong) return layOut()
    // One reads the first page before all others are measured: once, as soon as it stands in its typefaces.
    let isLeft = false
    const measure = async () => {
      await Promise.race([document.fonts?.ready, new Promise((resolve) => setTimeout(resolve, patience))])
      if (!isLeft) layOut()
    }
    const frame = requestAnimationFrame(() => setTimeout(() => void measure()))
    return () => {
      isLeft = true
      cancelAnimationFrame(frame)
    }
  }, [editor, settings, isRunning])
  const width = Math.max(...sheets.map(({ pages }) => pages.width))
  const last = sheets.at(-1)
  const height = last ? last.top + last.pages.height : 0
  const { top, bottom, left, right, contentAreaHeight } = sheets[0]?.pages ?? first
  const measures = {
    '--page-top': `${top}px`,
    '--page-bottom': `${bottom}px`,
    '--page-left': `${left}px`,
    '--page-right': `${right}px`,
    '--page-height': `${contentAreaHeight}px`,
  }
  /** The caret goes where somebody points, also beside and below the text. */
  const press = (event: MouseEvent) => {
    if (!(event.target instanceof Element) || event.button !== 0 || editor.view.dom.contains(event.target)) return
    if (event.target.closest('[data-beside-text]')) return
    if (event.target === scroller.current && event.nativeEvent.offsetX > scroller.current.clientWidth) return
    event.preventDefault()
    if (event.detail === 1) focusEdge(editor, event.clientY >= editor.view.dom.getBoundingClientRect().top)
  }
  /** In the margin above or below a page one writes its header or footer. */
  const openMargin = (event: MouseEvent) => {
    if (!isWriting || isRunning || (event.target instanceof Element && event.target.closest('[data-beside-text]')))
      return
    // What reaches into the margin, as a cover does, is written itself.
    if (event.target instanceof Element && isWritten(event.target)) return
    const y = (event.clientY - editor.view.dom.getBoundingClientRect().top) / zoom
    const page = sheets.findLastIndex((sheet) => sheet.top <= y)
    const sheet = sheets[page]
    if (!sheet) return
    const onSheet = y - sheet.top
    const isHeader = onSheet < sheet.pages.top
    if (!isHeader && onSheet < sheet.pages.height - sheet.pages.bottom) return
    if (onSheet > sheet.pages.height) return
    event.stopPropagation()
    view.set({ ...view.get(), margin: { page, place: isHeader ? 'header' : 'footer' } })
  }
  return (
    <>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys belong to the text within */}
      <div
        ref={scroller}
        data-editor-canvas
        className="relative isolate min-w-0 flex-1 overflow-auto bg-stage"
        onMouseDown={press}
        onDoubleClickCapture={openMargin}
        onDoubleClick={({ clientX, clientY, target }) => {
          if (target instanceof Element && !target.closest('[data-beside-text]') && !editor.view.dom.contains(target))
            writeBelow(editor, clientX, clientY, zoom)
        }}
      >
        <TextStyles />
        <Passages />
        <div className={classes('mx-auto mb-5 flex w-fit gap-3 px-2', hasRuler ? 'mt-8 ps-8' : 'mt-5')}>
          <div
            className="relative shrink-0"
            style={{ width: width * zoom, height: isRunning ? undefined : height * zoom }}
          >
            {hasRuler && <Ruler {...{ sheets, width, zoom }} />}
            {hasRuler && !isRunning && <SideRuler {...{ sheets, zoom }} />}
            <div
              className="relative origin-top-left rtl:origin-top-right"
              style={{ width, transform: `scale(${zoom})` }}
            >
              {!isRunning && <PageSheets {...{ sheets, width, name, zoom, scroller }} />}
              <div
                ref={place}
                className={classes(
                  'document-text relative',
                  isRunning && 'is-running bg-white',
                  looks.hidesInk && 'hides-ink',
                )}
                style={measures as CSSProperties}
              />
              {looks.showGridlines && looks.immersion !== 'reading' && <Gridlines />}
              {looks.margin && isWriting && !isRunning && <MarginEditor {...{ sheets, width, margin: looks.margin }} />}
            </div>
          </div>
          {isDiscussing && looks.immersion === 'none' && <CommentsBeside />}
        </div>
      </div>
      {/* Outside: a press on what they show is none on the paper. */}
      {isWriting ? <TextHelpers /> : <LateNameCards />}
    </>
  )
}
