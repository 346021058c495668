import { overlaps } from '~/shared/drawing/vectors/geometry'
import { guidePreferences } from '~/modules/canvas/editor/guidePreferences'
import { type SnapLines, snapLines } from './snapping'
import type { StageView } from './stageView'

/** The edges and middles in view to which the given elements may snap: those of the page, its guides and neighbours. */
export function linesAround(view: StageView, movingIds: string[]): SnapLines {
  const { store, camera, state } = view.design
  const page = store.page(state.get().pageId)
  const moving = new Set(movingIds)
  const inView = camera.worldInView()
  const boxes = view.boxes()
  const containers = new Set(movingIds.map((id) => store.find(id)?.parentId ?? ''))
  const neighbours = boxes.within(inView).flatMap((id) => {
    const element = store.find(id)
    const box = boxes.boxOf(id)
    const isNeighbour =
      element &&
      !moving.has(id) &&
      element.visible !== false &&
      element.type !== 'connector' &&
      containers.has(element.parentId ?? '')
    return isNeighbour && box && overlaps(box, inView) ? box : []
  })
  const { width = 0, height = 0, guides = [], isEndless } = page ?? {}
  const edges = isEndless ? undefined : { x: 0, y: 0, width, height }
  return snapLines(neighbours, edges, guidePreferences.get().showGuides ? guides : [])
}
