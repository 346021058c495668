import { memo, useCallback, useMemo, useSyncExternalStore } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { maskOf } from '~/shared/drawing/page/mask'
import { usePart } from '~/shared/editor/observable'
import { useElement } from '~/modules/canvas/document/useElement'
import { seenElement, useSeenElement } from '~/modules/canvas/editor/pageLook'
import { boxStyleOf } from '~/shared/drawing/elements/boxStyleOf'
import { NoteDrawing } from '~/shared/drawing/elements/board/NoteDrawing'
import { ConnectorReach } from '~/shared/drawing/elements/connector/ConnectorDrawing'
import { ElementDrawing } from '~/shared/drawing/elements/ElementDrawing'
import { isLabelled } from '~/shared/drawing/elements/text/isLabelled'
import { LabelDrawing } from '~/shared/drawing/elements/text/LabelDrawing'
import { TableDrawing } from '~/shared/drawing/elements/table/TableDrawing'
import { plainShape, PlainShapes } from '~/shared/drawing/elements/shape/PlainShapes'
import { CellEditing } from '~/modules/canvas/text/CellEditing'
import { TextEditing } from '~/modules/canvas/text/TextEditing'
import { TextOverflowProbe } from '~/modules/canvas/text/TextOverflowProbe'
import { NoteVotes, OwnVote } from '~/modules/canvas/whiteboard/VotesOnStage'
import { NamedSection } from '~/modules/canvas/whiteboard/NamedSection'
import { isWaiting } from './targets'
import { MaskOnStage } from './MaskOnStage'
import { createRowReader, type ShapeRow } from './shapeRows'
import type { StageView } from './stageView'

function WrittenElement({ view, element }: { view: StageView; element: CanvasElement }) {
  const isEditing = usePart(view.design.state, ({ editingId }) => editingId === element.id)
  return (
    <>
      {isEditing ? <TextEditing view={view} element={element} /> : <ElementDrawing element={element} />}
      {!isEditing && isWaiting(element) && (
        <div className="absolute inset-0 opacity-50">
          <ElementDrawing element={{ ...element, text: element.hint, richText: undefined, content: undefined }} />
        </div>
      )}
      {((element.autoHeight === false && !element.textThreadId) || element.textPath) && (
        <TextOverflowProbe view={view} element={element} isWriting={isEditing} />
      )}
    </>
  )
}

function WrittenTable({ view, element }: { view: StageView; element: CanvasElement }) {
  const cell = usePart(view.design.state, (now) => (now.cell?.elementId === element.id ? now.cell : undefined))
  if (!cell) return <ElementDrawing element={element} />
  const field = <CellEditing {...{ view, element, cell }} />
  return <TableDrawing element={element} written={{ ...cell, field }} />
}

/** A note, or a shape with words in it. */
function WrittenLabel({ view, element }: { view: StageView; element: CanvasElement }) {
  const isEditing = usePart(view.design.state, ({ editingId }) => editingId === element.id)
  if (!isEditing) return <ElementDrawing element={element} />
  const field = <TextEditing view={view} element={element} />
  if (element.type === 'sticky') return <NoteDrawing element={element} field={field} />
  return (
    <>
      <ElementDrawing element={{ ...element, text: undefined, richText: undefined }} />
      <LabelDrawing element={element} field={field} />
    </>
  )
}

type Props = { view: StageView; pageId: string; id: string }

/** Draws again when its own element changes, and for nothing else. */
export const ElementView = memo(function ElementView({ view, pageId, id }: Props) {
  const element = useSeenElement(view.design, pageId, id)
  if (!element || element.visible === false) return null
  if (element.voteId) return <OwnVote view={view} element={element} />
  return (
    <div data-element-id={id} style={boxStyleOf(element)}>
      {element.type === 'text' ? (
        <WrittenElement view={view} element={element} />
      ) : element.type === 'connector' ? (
        <>
          <ElementDrawing element={element} />
          <ConnectorReach element={element} />
        </>
      ) : element.type === 'section' ? (
        <NamedSection view={view} element={element} />
      ) : isLabelled(element) ? (
        <WrittenLabel view={view} element={element} />
      ) : element.tableConfig ? (
        <WrittenTable view={view} element={element} />
      ) : (
        <ElementDrawing element={element} />
      )}
      {element.mask ? (
        <MaskedViews view={view} pageId={pageId} container={element} />
      ) : (
        element.children && <ElementViews view={view} pageId={pageId} containerId={id} />
      )}
      {element.type === 'sticky' && element.children && <NoteVotes view={view} pageId={pageId} id={id} />}
    </div>
  )
})

const Shapes = memo(function Shapes({ elements }: { elements: CanvasElement[] }) {
  return elements.map((element) => element.visible !== false && plainShape(element))
})

/** Moved as a whole, a row keeps its drawing: to move it costs as much as one shape. */
const Row = memo(function Row({ drawn, way }: ShapeRow) {
  return (
    <g transform={way && `translate(${way.x} ${way.y})`}>
      <Shapes elements={drawn} />
    </g>
  )
})

/** Thousands of shapes ask for changes as one: each by itself would take longer than to draw it. */
const SharedDrawing = memo(function SharedDrawing({ view, pageId, ids }: Omit<Props, 'id'> & { ids: string[] }) {
  const { design } = view
  const read = useMemo(() => createRowReader((id) => seenElement(design, pageId, id), ids), [design, pageId, ids])
  const subscribe = useCallback(
    (wake: () => void) => {
      const stops = [design.store.pages.subscribe(wake), design.pageLook.subscribe(wake)]
      return () => stops.forEach((stop) => stop())
    },
    [design],
  )
  const rows = useSyncExternalStore(subscribe, read)
  return (
    <PlainShapes>
      {rows.map((row, place) => (
        <Row key={place} {...row} />
      ))}
    </PlainShapes>
  )
})

type ViewsProps = Omit<Props, 'id'> & { containerId?: string; withoutId?: string }

/** What lies on a page, or in a container, and is in view. */
export function ElementViews({ view, pageId, containerId, withoutId }: ViewsProps) {
  const pieces = useSyncExternalStore(
    (wake) => {
      const stops = [view.visible.ids.subscribe(wake), view.design.store.pages.subscribe(wake)]
      return () => stops.forEach((stop) => stop())
    },
    () => view.visiblePieces(pageId, containerId, withoutId),
  )
  // Named by its place among them, a drawing stays when its first shape goes.
  const drawings = new Map(pieces.filter(({ length }) => length > 1).map((ids, place) => [ids, `drawing ${place}`]))
  return pieces.map((ids) => {
    const [id = ''] = ids
    return ids.length === 1 ? (
      <ElementView key={id} view={view} pageId={pageId} id={id} />
    ) : (
      <SharedDrawing key={drawings.get(ids)} view={view} pageId={pageId} ids={ids} />
    )
  })
}

/** The members of a container that one of them may cut. */
function MaskedViews({ view, pageId, container }: Omit<Props, 'id'> & { container: CanvasElement }) {
  const { store } = view.design
  useElement(store, container.mask?.nodeId ?? '')
  const mask = maskOf(container, store.members(pageId, container.id))
  return (
    <MaskOnStage view={view} containerId={container.id} mask={mask}>
      <ElementViews view={view} pageId={pageId} containerId={container.id} withoutId={mask?.id} />
    </MaskOnStage>
  )
}
