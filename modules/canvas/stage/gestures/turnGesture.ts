import { flushSync } from 'react-dom'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { ElementPatch, Point } from '~/shared/drawing/page/element'
import { containerMatrix, pageBox } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix, unionOf } from '~/shared/drawing/vectors/geometry'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { text } from '~/packages/core/text'
import type { Gesture } from './gesture'

const degrees = (from: Point, to: Point) => (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI
const round = (value: number) => Math.round(value * 10) / 10
const upright = (angle: number) => round(((angle % 360) + 360) % 360)

/** Turns elements about the middle that they share; Shift keeps to steps of 15 degrees. */
export function turnGesture(view: StageView, ids: string[], start: Point): Gesture {
  const { design, preview } = view
  const { store } = design
  const { pageId } = design.state.get()
  const elements = ids.flatMap((id) => (design.may(id, 'rotate') && store.find(id)) || [])
  const bounds = unionOf(elements.map((element) => pageBox(element, store.find)))
  const centre = bounds && { x: bounds.x + bounds.width / 2, y: bounds.y + bounds.height / 2 }
  const patches = new Map<string, ElementPatch>()

  function turned(angle: number): void {
    const radians = (angle * Math.PI) / 180
    for (const element of elements) {
      const { id, x = 0, y = 0, width = 0, height = 0, rotation = 0 } = element
      const patch: ElementPatch = { rotation: upright(rotation + angle) }
      if (elements.length > 1 && centre && !element.parentId) {
        const own = applyMatrix(containerMatrix(element, store.find), { x: x + width / 2, y: y + height / 2 })
        const [dx, dy] = [own.x - centre.x, own.y - centre.y]
        patch.x = round(centre.x + dx * Math.cos(radians) - dy * Math.sin(radians) - width / 2)
        patch.y = round(centre.y + dx * Math.sin(radians) + dy * Math.cos(radians) - height / 2)
      }
      patches.set(id, patch)
    }
    preview.show([...patches])
  }

  function finish(): void {
    preview.clear()
    view.invalidate()
  }

  return {
    move({ world, keys }) {
      if (!centre) return
      const angle = degrees(centre, world) - degrees(centre, start)
      const own = elements.length === 1 ? (elements[0]?.rotation ?? 0) : 0
      turned(keys.shift ? Math.round((own + angle) / 15) * 15 - own : angle)
      view.invalidate()
    },
    end() {
      const label = text('editor:history.rotate', 'Rotate')
      flushSync(() =>
        design.run(updateElements(store, pageId, [...patches.keys()], ({ id }) => patches.get(id), label)),
      )
      finish()
    },
    cancel: finish,
  }
}

/** Slants one element by an edge, along that edge. */
export function slantGesture(view: StageView, elementId: string, edge: 'n' | 's' | 'e' | 'w', start: Point): Gesture {
  const { design, preview } = view
  const { store } = design
  const { pageId } = design.state.get()
  const element = store.find(elementId)
  let patch: ElementPatch = {}

  function finish(): void {
    preview.clear()
    view.invalidate()
  }

  return {
    move({ world }) {
      if (!element || !design.may(elementId, 'rotate')) return
      const { width = 1, height = 1, skewX = 0, skewY = 0 } = element
      const isLevel = edge === 'n' || edge === 's'
      const way = isLevel ? world.x - start.x : world.y - start.y
      const side = edge === 's' || edge === 'e' ? 1 : -1
      // The opposite edge moves as far the other way, as an element slants about its middle.
      const slant = (Math.atan2(way * side * 2, isLevel ? height : width) * 180) / Math.PI
      const within = (angle: number) => round(Math.max(-80, Math.min(80, angle)))
      patch = isLevel ? { skewX: within(skewX + slant) } : { skewY: within(skewY + slant) }
      preview.show([[elementId, patch]])
      view.invalidate()
    },
    end() {
      const label = text('editor:history.skew', 'Skew')
      flushSync(() => design.run(updateElements(store, pageId, [elementId], patch, label)))
      finish()
    },
    cancel: finish,
  }
}
