import { boardPlaces, getImportedPagesBounds } from '~/modules/canvas/document/boardPages'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { Point } from '~/shared/drawing/page/element'
import { unionOf } from '~/shared/drawing/vectors/geometry'
import type { StageView } from './stageView'

const between = (value: number, least: number, most: number) =>
  least > most ? (least + most) / 2 : Math.min(most, Math.max(least, value))

/** So many pages fit side by side where all of them would be too small. */
const besideEachOther = 3.5

/** As many pages as can be told apart, the open one among them. */
function fitBoardView({ design }: StageView): void {
  const { store, state, camera } = design
  const places = boardPlaces(store.pages.get())
  const own = places.find(({ pageId }) => pageId === state.get().pageId)
  const all = unionOf(places)
  if (!own || !all) return
  const { viewportWidth, viewportHeight } = camera
  const room = (area: { width: number; height: number }) =>
    Math.min((viewportWidth - 96) / area.width, (viewportHeight - 192) / area.height)
  const zoom = camera.clampZoom(Math.min(1, Math.max(room(all), room(own) / besideEachOther)))
  const [wide, high] = [viewportWidth / 2 / zoom, viewportHeight / 2 / zoom]
  const edge = 48 / zoom
  const x = between(own.x + own.width / 2, all.x + wide - edge, all.x + all.width - wide + edge)
  const y = between(own.y + own.height / 2, all.y + high - edge, all.y + all.height - high + edge)
  camera.setState({ zoom, panX: wide - (x - own.x), panY: high - (y - own.y) })
}

/** Shows all pages around the open one, or that one alone. */
export function toggleBoard(view: StageView): void {
  const { design } = view
  const isBoard = !design.state.get().isBoard
  design.commitInteraction()
  design.update({ isBoard, selectedIds: [], enteredId: undefined })
  if (isBoard) fitBoardView(view)
  else view.fit()
}

/** Without a zoom nobody has looked at the board yet. */
type Kept = { pageId: string; zoom?: number; panX?: number; panY?: number }

const keyOf = (designId: string) => `canvas-board-${designId}`

function read(key: string): Kept | undefined {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? 'null') ?? undefined
  } catch {
    return undefined
  }
}

function write(key: string, kept: Kept | undefined): void {
  try {
    if (kept) sessionStorage.setItem(key, JSON.stringify(kept))
    else sessionStorage.removeItem(key)
  } catch {
    // The view is found again for as long as the page is open.
  }
}

/** The first look at a design is one at its whole board. */
export const beginOnBoard = (designId: string, pageId: string): void => write(keyOf(designId), { pageId })

function lookAtImported({ design: { store, state, camera } }: StageView): void {
  const pages = store.pages.get()
  const area = getImportedPagesBounds(pages)
  const own = boardPlaces(pages).find(({ pageId }) => pageId === state.get().pageId)
  if (area && own) camera.zoomToFit(area.x - own.x, area.y - own.y, area.width, area.height, 0)
}

/**
 * Keeps the other pages around the open one while the board is shown. That one is the origin: when it moves, or another
 * one is opened, the view moves along, so that nothing jumps. A reload finds the same view.
 */
export function followBoard({ view, designId }: Pick<CanvasEditor, 'view' | 'designId'>): () => void {
  const { store, state, camera } = view.design
  const key = keyOf(designId)
  let origin: Point | undefined
  let keeping = 0

  function place(): void {
    const { isBoard, pageId } = state.get()
    const places = isBoard ? boardPlaces(store.pages.get()) : []
    const own = places.find((each) => each.pageId === pageId)
    if (own && origin) camera.setPan(camera.panX + own.x - origin.x, camera.panY + own.y - origin.y)
    origin = own && { x: own.x, y: own.y }
    const before = view.neighbours.get()
    const around = own ? places.filter((each) => each !== own) : []
    const next = around.map((each) => ({ pageId: each.pageId, x: each.x - own!.x, y: each.y - own!.y }))
    const isSame =
      next.length === before.length &&
      next.every(({ pageId: id, x, y }, at) => before[at]?.pageId === id && before[at].x === x && before[at].y === y)
    if (!isSame) view.neighbours.set(next)
    keep()
  }

  function keep(): void {
    window.clearTimeout(keeping)
    keeping = window.setTimeout(() => {
      const { isBoard, pageId } = state.get()
      write(key, isBoard ? { pageId, zoom: camera.zoom, panX: camera.panX, panY: camera.panY } : undefined)
    }, 200)
  }

  const kept = read(key)
  if (kept && store.page(kept.pageId)) {
    view.design.update({ isBoard: true, pageId: kept.pageId })
    place()
    if (kept.zoom) camera.setState(kept)
    else lookAtImported(view)
  }
  const stops = [store.pages.subscribe(place), state.subscribe(place), camera.onChange(keep)]
  return () => {
    for (const stop of stops) stop()
    window.clearTimeout(keeping)
  }
}
