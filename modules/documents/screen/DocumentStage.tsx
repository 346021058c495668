import { type CSSProperties, type MouseEvent, useEffect, useMemo, useRef } from 'react'
import { CommentsBeside } from '~/modules/documents/comments/CommentsBeside'
import { Passages } from '~/modules/documents/comments/Passages'
import { layOutPages } from '~/modules/documents/pages/pageBreaks'
import { pageGeometry, sheetsHeight } from '~/modules/documents/pages/pageGeometry'
import { PageSheets } from '~/modules/documents/pages/PageSheets'
import { Gridlines } from '~/modules/documents/view/Gridlines'
import { useProofing } from '~/modules/documents/view/useProofing'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { useDocumentEditor } from './DocumentEditorContext'
import { TextHelpers } from './TextHelpers'
import { TextStyles } from './TextStyles'
import { useMountedText } from './useMountedText'
import { focusEdge, writeBelow } from './writeBelow'

/** The sheets with the text on them. */
export function DocumentStage({ zoom }: { zoom: number }) {
  const { editor, settings: paper, name, mode, view, discussion } = useDocumentEditor()
  const { isOpen: isDiscussing } = useObservable(discussion)
  const settings = useObservable(paper)
  const isWriting = useObservable(mode) !== 'viewing'
  const looks = useObservable(view)
  const isRunning = looks.layoutMode === 'continuous' || looks.immersion === 'reading'
  const geometry = useMemo(() => pageGeometry(settings), [settings])
  const { count } = useObservable(editor.storage.pageBreakSpacer.pages)
  const scroller = useRef<HTMLDivElement>(null)
  const place = useMountedText(editor)
  useProofing()
  useEffect(() => layOutPages(editor, geometry, isRunning), [editor, geometry, isRunning])
  const { width, top, bottom, left, right, contentAreaHeight } = geometry
  const height = sheetsHeight(geometry, count)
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
    if (event.target === scroller.current && event.nativeEvent.offsetX > scroller.current.clientWidth) return
    event.preventDefault()
    if (event.detail === 1) focusEdge(editor, event.clientY >= editor.view.dom.getBoundingClientRect().top)
  }
  return (
    <>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys belong to the text within */}
      <div
        ref={scroller}
        data-editor-canvas
        className="relative isolate min-w-0 flex-1 overflow-auto bg-stage"
        onMouseDown={press}
        onDoubleClick={({ clientX, clientY, target }) => {
          if (target instanceof Element && !editor.view.dom.contains(target)) writeBelow(editor, clientX, clientY, zoom)
        }}
      >
        <TextStyles />
        <Passages />
        <div className="mx-auto my-5 flex w-fit gap-3 px-2">
          <div className="shrink-0" style={{ width: width * zoom, height: isRunning ? undefined : height * zoom }}>
            <div
              className="relative origin-top-left rtl:origin-top-right"
              style={{ width, transform: `scale(${zoom})` }}
            >
              {!isRunning && <PageSheets {...{ geometry, settings, count, name, zoom, scroller }} />}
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
            </div>
          </div>
          {isDiscussing && looks.immersion === 'none' && <CommentsBeside />}
        </div>
      </div>
      {/* Outside: a press on what they show is none on the paper. */}
      {isWriting && <TextHelpers />}
    </>
  )
}
