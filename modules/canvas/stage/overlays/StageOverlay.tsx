import { Lock, RotateCw } from 'lucide-react'
import { Suspense, useEffect, useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { useObservable } from '~/shared/editor/observable'
import { type Handle, handlePlace, resizeRulesOf } from '~/modules/canvas/stage/resizeRules'
import type { GuideLine } from '~/modules/canvas/stage/snapping'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { pathDataFromAnchors } from '~/modules/canvas/tools/pathPoints'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { drawMark, hideMark } from './drawMark'
import { CanvasRulers } from './CanvasRulers'
import { Guides } from './Guides'
import { TextProblems } from './TextProblems'
import { WaitingPictures } from './WaitingPictures'
import { TextThreads } from './TextThreads'
import { StripsOnStage } from './StripsOnStage'
import { Pasteboard } from './Pasteboard'
import { PageNames } from './PageNames'
import { PixelGrid } from './PixelGrid'
import { handleReach, type HandleSize, handleSizes, ResizeHandle } from './ResizeHandle'
import { ChangedMarks } from './ChangedMarks'
import { ConnectorMarks } from './ConnectorMarks'
import { type Frame, frameOfBox, markOf, outlineOf, pointOf, selectionFrame } from './selectionShape'

const PathPoints = lazyPart(() => import('~/modules/canvas/stage/points/PathPoints').then((file) => file.PathPoints))

const allHandles: Handle[] = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w']
/** With more chosen than this the common frame says enough. */
const mostOutlines = 100
const isConnector = ({ type }: CanvasElement) => type === 'connector'
const cursors = ['ns-resize', 'nesw-resize', 'ew-resize', 'nwse-resize']

/** Perpendicular to the edge as it is seen, whichever way the element is turned. */
function cursorAt(frame: Frame, handle: Handle): string {
  const [middle, place] = [pointOf(frame, { x: 0.5, y: 0.5 }), handlePlace(handle)]
  const away = pointOf({ ...frame, width: 100, height: 100 }, place)
  const centre = pointOf({ ...frame, width: 100, height: 100 }, { x: 0.5, y: 0.5 })
  const angle = (Math.atan2(away.y - centre.y, away.x - centre.x) * 180) / Math.PI + 90
  return (middle && cursors[((Math.round(angle / 45) % 4) + 4) % 4]) ?? 'default'
}

function placeHandles(root: HTMLElement, frame: Frame, size: HandleSize, isMoving: boolean): void {
  const distance = (from: { x: number; y: number }, to: { x: number; y: number }) => {
    const [first, second] = [pointOf(frame, from), pointOf(frame, to)]
    return Math.hypot(first.x - second.x, first.y - second.y)
  }
  const [wide, high] = [distance({ x: 0, y: 0 }, { x: 1, y: 0 }), distance({ x: 0, y: 0 }, { x: 0, y: 1 })]
  const { a, b, c, d } = frame.matrix
  const turn = Math.atan2(b, a)
  const mirror = a * d - b * c < 0 ? ' scaleY(-1)' : ''
  for (const node of root.querySelectorAll<HTMLElement>('[data-handle="resize"]')) {
    const handle = node.dataset.direction as Handle
    const { x, y } = pointOf(frame, handlePlace(handle))
    const [along, between] = handle === 'n' || handle === 's' ? [wide, high] : [high, wide]
    // Two opposite edges that are close together leave nothing between their handles.
    hideMark(node, handle.length === 1 && (along < 3 * size.mark || between < 1.5 * size.mark))
    node.style.transform = `translate(${x}px, ${y}px) translate(-50%, -50%) rotate(${turn}rad)${mirror}`
    node.style.clipPath = handleReach(handle, wide, high, size)
    node.style.cursor = cursorAt(frame, handle)
  }
  for (const node of root.querySelectorAll<HTMLElement>('[data-handle="fixed"]')) {
    const { x, y } = pointOf(frame, { x: 1, y: 0 })
    node.style.transform = `translate(${x}px, ${y}px) translate(-50%, -50%)`
  }
  for (const node of root.querySelectorAll<HTMLElement>('[data-handle="turn"]')) {
    const [centre, edge] = [pointOf(frame, { x: 0.5, y: 0.5 }), pointOf(frame, { x: 0.5, y: 1 })]
    const length = Math.hypot(edge.x - centre.x, edge.y - centre.y) || 1
    const reach = 1 + 28 / length
    const [x, y] = [centre.x + (edge.x - centre.x) * reach, centre.y + (edge.y - centre.y) * reach]
    node.style.transform = `translate(${x}px, ${y}px) translate(-50%, -50%)`
    hideMark(node, isMoving)
  }
}

/** A path as it will be, or the line around what it will choose. */
function showPath(node: SVGPathElement, { marks: { path }, design: { camera } }: StageView): void {
  const project = ({ x, y }: Point) => camera.worldToScreen(x, y)
  if (!path && !node.getAttribute('d')) return
  drawMark(node, path ? pathDataFromAnchors(path.nodes, path.isClosed, project) : '')
  node.style.strokeWidth = path?.brush ? `${path.brush.strokeWidth * camera.zoom}` : ''
  node.style.stroke = path?.brush?.strokeColor ?? ''
  node.style.strokeDasharray = path?.isClosed ? '4 2' : ''
  node.classList.toggle('fill-primary/10', !!path?.isClosed)
}

/** A stroke lies in the units of the page: while it grows, only its end is written. */
function showStroke(node: SVGGElement, { marks: { stroke }, design: { camera } }: StageView): void {
  const pieces = stroke?.pieces ?? []
  while (node.childElementCount > pieces.length) node.lastElementChild?.remove()
  if (!stroke) return
  const { zoom, panX, panY } = camera
  node.setAttribute('transform', `scale(${zoom}) translate(${panX} ${panY})`)
  node.style.stroke = stroke.brush.strokeColor
  node.style.strokeWidth = String(stroke.brush.strokeWidth)
  for (const [index, data] of pieces.entries()) {
    const piece = node.children[index] ?? node.appendChild(document.createElementNS(node.namespaceURI, 'path'))
    if (piece instanceof SVGPathElement) drawMark(piece, data)
  }
}

/** Two arms at 30 degrees, as the arrow will have them. */
function headPath(from: Point, to: Point): string {
  const angle = Math.atan2(to.y - from.y, to.x - from.x)
  const arm = (turn: number) => `${to.x - 14 * Math.cos(angle + turn)} ${to.y - 14 * Math.sin(angle + turn)}`
  return `M${arm(-Math.PI / 6)}L${to.x} ${to.y}L${arm(Math.PI / 6)}`
}

/** Where the first letter of a new text will stand. */
function caretPath({ marks: { area, isText }, design: { camera } }: StageView): string {
  if (!area || !isText) return ''
  const start = camera.worldToScreen(area.x, area.y + area.height / 2)
  const half = Math.min(10, (area.height * camera.zoom) / 2 - 4)
  return half > 0 ? `M${start.x + 6} ${start.y - half}v${2 * half}` : ''
}

function linePath({ marks: { line }, design: { camera } }: StageView): string {
  if (!line) return ''
  const [from, to] = [camera.worldToScreen(line.from.x, line.from.y), camera.worldToScreen(line.to.x, line.to.y)]
  return `M${from.x} ${from.y}L${to.x} ${to.y}${line.isArrow ? headPath(from, to) : ''}`
}

/** How long the measured line is, beside its end. */
function placeLength(node: HTMLElement, { marks: { line }, design: { camera } }: StageView): void {
  hideMark(node, !line?.isMeasure)
  if (!line?.isMeasure) return
  const { x, y } = camera.worldToScreen(line.to.x, line.to.y)
  node.textContent = `${Math.round(Math.hypot(line.to.x - line.from.x, line.to.y - line.from.y))} px`
  node.style.transform = `translate(${x + 12}px, ${y + 12}px)`
}

function guidePath(view: StageView, guides: GuideLine[]): string {
  const { camera } = view.design
  return guides
    .map(({ axis, at, from, to }) => {
      const [start, end] =
        axis === 'x'
          ? [camera.worldToScreen(at, from), camera.worldToScreen(at, to)]
          : [camera.worldToScreen(from, at), camera.worldToScreen(to, at)]
      return `M${start.x} ${start.y}L${end.x} ${end.y}`
    })
    .join('')
}

/** What lies over the page on the screen: frames, handles, guides. It moves without drawing anything again. */
export function StageOverlay({ view }: { view: StageView }) {
  const { t } = useTranslation('editor')
  const { design } = view
  const { selectedIds, editingId, cell, shaping, tool } = useObservable(design.state)
  useObservable(design.permissions)
  const size = handleSizes[useMatchMedia('(pointer: coarse)') ? 'finger' : 'mouse']
  const held = useRef<HTMLDivElement>(null)
  const length = useRef<HTMLSpanElement>(null)
  const stroke = useRef<SVGGElement>(null)
  const paths = useRef<
    Partial<Record<'hover' | 'others' | 'frame' | 'guides' | 'area' | 'caret' | 'line' | 'path', SVGPathElement | null>>
  >({})
  const elements = selectedIds.flatMap((id) => design.store.find(id) ?? [])
  const isWriting = !!editingId || (!!cell && elements.some(({ tableConfig }) => tableConfig))
  const isArranging = !isWriting && !shaping && tool === 'select'
  const canResize = isArranging && !elements.every(isConnector) && elements.some(({ id }) => design.may(id, 'resize'))
  const canTurn = isArranging && !elements.some(isConnector) && elements.some(({ id }) => design.may(id, 'rotate'))
  const [only] = elements
  const isLine = elements.length === 1 && only?.type === 'connector'
  const isFixed =
    isArranging &&
    !design.isReadOnly &&
    elements.length > 0 &&
    elements.every(({ id, locked }) => !locked && !design.may(id, 'move') && !design.may(id, 'editContent'))
  const rules = elements.length === 1 && only ? resizeRulesOf(only) : undefined
  const handles = canResize ? (rules?.visibleHandles ?? allHandles) : []

  // Whoever asks for the points goes on to drag them at once.
  useEffect(() => whenAtRest(PathPoints.preload, 300), [])

  useLayoutEffect(() => {
    let placed = ''
    const place = () => {
      const { hover, others, frame: outline, guides, area, caret, line, path } = paths.current
      const { marks } = view
      const frame = shaping ? undefined : selectionFrame(view, selectedIds)
      const isSeveral = selectedIds.length > 1 && selectedIds.length <= mostOutlines
      // The pointer may rest while another page is opened by the keyboard or a button.
      const isHere = marks.hoveredId && view.boxes().boxOf(marks.hoveredId)
      const hovered = isHere && !selectedIds.includes(marks.hoveredId ?? '') ? marks.hoveredId : undefined
      drawMark(hover, hovered ? markOf(view, hovered) : '')
      drawMark(others, isSeveral ? selectedIds.map((id) => markOf(view, id)).join('') : '')
      drawMark(outline, frame && isLine ? markOf(view, selectedIds[0] ?? '') : outlineOf(frame))
      // Lines that show where something meets are not to be mistaken for its frame.
      if (outline) outline.style.opacity = marks.guides.length ? '0.25' : ''
      drawMark(guides, guidePath(view, marks.guides))
      drawMark(area, marks.area ? outlineOf(frameOfBox(view, marks.area)) : '')
      if (area) area.style.strokeDasharray = marks.isText ? '6 4' : ''
      drawMark(caret, caretPath(view))
      drawMark(line, linePath(view))
      if (path) showPath(path, view)
      if (stroke.current) showStroke(stroke.current, view)
      if (length.current) placeLength(length.current, view)
      if (frame && held.current) {
        const { e, f, ...turn } = frame.matrix
        held.current.style.transform = `translate(${e}px, ${f}px)`
        const isMoving = view.preview.isRunning()
        // While something is moved, its handles come along as one.
        const shape = [...Object.values(turn), frame.width, frame.height, isMoving].join()
        if (shape !== placed) placeHandles(held.current, { ...frame, matrix: { ...turn, e: 0, f: 0 } }, size, isMoving)
        placed = shape
      }
    }
    place()
    return view.onFrame(place)
  }, [view, selectedIds, shaping, canResize, canTurn, isFixed, isLine, size])

  const keep = (name: keyof typeof paths.current) => (node: SVGPathElement | null) => {
    paths.current[name] = node
  }
  return (
    <div className="pointer-events-none absolute inset-0 overflow-hidden" dir="ltr">
      <PixelGrid view={view} />
      <Pasteboard view={view} />
      <PageNames view={view} />
      <StripsOnStage view={view} />
      <Guides view={view} />
      <ChangedMarks view={view} />
      <svg className="absolute inset-0 size-full fill-none stroke-primary stroke-[1.5]" aria-hidden="true">
        <path ref={keep('hover')} />
        <path ref={keep('others')} strokeWidth={1} className="opacity-60" />
        <path ref={keep('frame')} />
        <path ref={keep('guides')} className="stroke-pink" />
        <path ref={keep('area')} className="fill-primary/10" strokeWidth={1} />
        <path ref={keep('caret')} className="animate-skeleton" />
        <path ref={keep('line')} strokeLinecap="round" strokeLinejoin="round" />
        <g ref={stroke} strokeLinecap="round" strokeLinejoin="round" />
        <path ref={keep('path')} strokeLinecap="round" strokeLinejoin="round" />
      </svg>
      {shaping && (
        <Suspense>
          <PathPoints view={view} />
        </Suspense>
      )}
      <span ref={length} hidden className="on-ink tnum absolute top-0 left-0 rounded-sm px-1.5 py-0.5 text-2xs" />
      <TextThreads view={view} />
      <ConnectorMarks
        view={view}
        chosenId={isArranging && isLine && !only.locked && !design.isReadOnly ? only.id : undefined}
      />
      <TextProblems view={view} />
      <WaitingPictures view={view} />
      <CanvasRulers view={view} />
      <div ref={held} className="absolute top-0 left-0">
        {handles.map((handle) => (
          <ResizeHandle key={handle} handle={handle} />
        ))}
        {isFixed && (
          <Tooltip text={t('restricted.fixedHere', 'The template fixes this')}>
            <button
              type="button"
              data-handle="fixed"
              aria-label={t('restricted.fixedHere', 'The template fixes this')}
              className="pointer-events-auto absolute top-0 left-0 flex size-6 items-center justify-center rounded-full border bg-card text-muted-foreground shadow-sm"
            >
              <Lock size={12} aria-hidden="true" />
            </button>
          </Tooltip>
        )}
        {canTurn && (
          <span
            data-handle="turn"
            className="pointer-events-auto absolute top-0 left-0 flex size-6 cursor-grab items-center justify-center rounded-full border bg-card text-muted-foreground shadow-sm hover:text-foreground pointer-coarse:size-9"
          >
            <RotateCw size={12} aria-hidden="true" />
          </span>
        )}
      </div>
    </div>
  )
}
