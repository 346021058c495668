import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { MentionForm } from '~/modules/create/services/comments/MentionForm'
import { SharedCommentsLayer } from '~/modules/create/services/comments/SharedCommentsLayer'
import type { CommentPlace } from '~/modules/create/services/comments/useComments'
import { commentCursor } from '~/modules/canvas/stage/toolCursors'
import type { Box, Point } from '~/shared/drawing/page/element'
import { overlaps } from '~/shared/drawing/vectors/geometry'
import { usePart } from '~/shared/editor/observable'
import { commentToPin } from './commentToPin'
import { useDesignComments } from './useDesignComments'

/** Elements over more of the page than this are its ground: a comment there is about the spot. */
const largest = 0.5

/** What has no edge takes comments as far as anybody goes. */
const endless: Box = { x: -60_000, y: -60_000, width: 120_000, height: 120_000 }
/** A comment on these is about what lies there, or about the spot. */
const grounds = new Set(['section', 'frame', 'group', 'connector'])

/** Comments pinned to the open page, and the one that is being written. */
export function CommentsOnStage() {
  const { design, view, handleSelectPage } = useCanvasEditor()
  const { store, state } = design
  const comments = useDesignComments()
  const { threads, unread, canComment } = comments
  const pageId = usePart(state, (now) => now.pageId)
  const isPlacing = usePart(state, ({ tool }) => tool === 'comment')
  const selectedId = usePart(state, (now) => now.comments?.selectedId)
  const [newComment, setNewComment] = useState<Point>()
  const layer = useRef<HTMLDivElement>(null)
  const pageWidth = usePart(store.pages, () => store.page(pageId)?.width ?? 0)
  const pageHeight = usePart(store.pages, () => store.page(pageId)?.height ?? 0)
  const isEndless = usePart(store.pages, () => !!store.page(pageId)?.isEndless)
  const box = isEndless ? endless : { x: 0, y: 0, width: pageWidth, height: pageHeight }
  const { x: left, y: top, width, height } = box
  // Pins go along with their elements. Without any, nothing is drawn again while somebody writes.
  usePart(store.pages, (pages) => (threads.length > 0 ? pages : undefined))

  // A notice leads to its comment, wherever in the design it is.
  const selected = threads.find(({ id }) => id === selectedId)
  const askedPage = selected?.pageId
  useEffect(() => {
    if (askedPage && store.page(askedPage)) handleSelectPage(askedPage)
  }, [selectedId, askedPage, store, handleSelectPage])

  const boxes = view.boxes()
  const pins = threads
    .filter((thread) => thread.pageId === pageId && (!thread.resolved || thread.id === selectedId))
    .flatMap((thread) => commentToPin(thread, boxes.boxOf, box) ?? [])

  const isShown = pins.length > 0 || isPlacing || !!newComment
  useLayoutEffect(() => {
    if (!isShown) return undefined
    const place = () => {
      const { x, y } = design.camera.worldToScreen(left, top)
      const { zoom } = design.camera
      if (!layer.current) return
      layer.current.style.transform = `translate(${x}px, ${y}px)`
      layer.current.style.width = `${width * zoom}px`
      layer.current.style.height = `${height * zoom}px`
    }
    place()
    return view.onFrame(place)
  }, [view, design, left, top, width, height, isShown])

  /** What lies there, unless it is the ground of the page. */
  function placeAt({ x, y }: Point): CommentPlace {
    const found = new Set(boxes.within({ x, y, width: 1, height: 1 }))
    if (isEndless) {
      const note = Array.from(found).findLast((id) => {
        const [element, around] = [store.find(id), boxes.boxOf(id)]
        return element && !grounds.has(element.type) && around && overlaps(around, { x, y, width: 1, height: 1 })
      })
      return note ? { pageId, elementId: note } : { pageId, position: { x, y } }
    }
    const elementId = store.memberIds(pageId).findLast((id) => {
      const box = boxes.boxOf(id)
      return found.has(id) && box && box.width * box.height < largest * width * height
    })
    return elementId ? { pageId, elementId } : { pageId, position: { x, y }, pageSize: { width, height } }
  }

  async function send(content: string): Promise<void> {
    const id = await comments.add(content, newComment && placeAt(newComment))
    setNewComment(undefined)
    design.update({ comments: { selectedId: id } })
  }

  return (
    <div className="pointer-events-none absolute inset-0 overflow-hidden" dir="ltr">
      <div ref={layer} className="absolute top-0 left-0">
        <SharedCommentsLayer
          box={box}
          cursor={commentCursor()}
          comments={pins}
          selectedId={selectedId}
          onSelect={(id) => design.update({ comments: { selectedId: id } })}
          unread={unread}
          isPlacing={isPlacing && canComment}
          newComment={newComment}
          onPlace={(position) => {
            setNewComment(position)
            if (position) design.update({ tool: 'select' })
          }}
          drawForm={(form) => <MentionForm {...form} draftOf={`${comments.projectId}:pin`} />}
          onSend={send}
        />
      </div>
    </div>
  )
}
