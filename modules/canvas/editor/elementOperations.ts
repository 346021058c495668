import { addElements, removeElements, updateElements } from '~/modules/canvas/commands/changeElements'
import type { Box, CanvasElement, ElementPatch, ElementType, Point } from '~/modules/create/services/page/element'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { textPatch } from '~/modules/canvas/text/textPatch'
import { text } from '~/packages/core/text'

const visibilityLabel = text('editor:history.visibility', 'Show or hide')
const lockLabel = text('editor:history.lock', 'Lock')
const styleLabel = text('editor:history.characterStyle', 'Character style')
const colorLabel = text('editor:history.color', 'Colour')

const characterFields = [
  ...(['fontFamily', 'fontSize', 'fontWeight', 'fontStyle', 'fontStretch', 'fill', 'letterSpacing'] as const),
  ...(['textDecoration', 'underlineStyle', 'textTransform', 'fontVariantCaps'] as const),
  ...(['textBackgroundColor', 'highlightPadding', 'highlightRadius'] as const),
]
export type CharacterStyle = Pick<ElementPatch, (typeof characterFields)[number]>

/** What panels and tools do with the elements of the open page. */
export function elementOperations(view: StageView) {
  const { design } = view
  const { store, state, camera } = design
  const pageId = () => state.get().pageId

  /** The open page, by which new elements get their size. */
  function pageBox(): Box {
    const { width = 0, height = 0 } = store.page(pageId()) ?? {}
    return { x: 0, y: 0, width, height }
  }

  /** The middle of what is seen of the page, so that something new is never out of sight. */
  function middleInView(): Point {
    const { width, height } = pageBox()
    const seen = camera.worldInView()
    const middle = (start: number, size: number, most: number) => {
      const [from, to] = [Math.max(0, start), Math.min(most, start + size)]
      return from < to ? (from + to) / 2 : most / 2
    }
    return { x: middle(seen.x, seen.width, width), y: middle(seen.y, seen.height, height) }
  }

  const add = (elements: CanvasElement[]) =>
    design.run(
      addElements(pageId(), elements),
      elements.filter(({ parentId }) => !parentId).map(({ id }) => id),
    )
  const guardedDeleteElements = (ids: string[]) => design.run(removeElements(store, pageId(), ids))

  return {
    pageBox,
    middleInView,
    addElements: add,
    /** In the middle of what is in view, where the fields name no other place. */
    guardedAddElement(type: ElementType, fields: ElementPatch): CanvasElement | undefined {
      design.commitInteraction()
      const { width = 0, height = 0 } = fields
      const middle = middleInView()
      const place = { x: Math.round(middle.x - width / 2), y: Math.round(middle.y - height / 2) }
      const added = { ...place, ...fields, type, id: crypto.randomUUID() }
      return add([added]) ? added : undefined
    },
    guardedUpdateElement: (id: string, fields: ElementPatch) =>
      design.run(updateElements(store, pageId(), [id], fields)),
    guardedDeleteElements,
    deleteElements: guardedDeleteElements,
    guardedToggleLock(...ids: string[]) {
      const locked = !ids.every((id) => store.find(id)?.locked) || undefined
      design.run(updateElements(store, pageId(), ids, { locked }, lockLabel))
    },
    toggleVisibility(id: string) {
      const visible = store.find(id)?.visible === false ? undefined : false
      design.run(updateElements(store, pageId(), [id], { visible }, visibilityLabel))
    },
    /** Begins to write in a text, at the latest when it is there. */
    setPendingEditTextId(id: string) {
      const write = () => design.update({ selectedIds: [id], editingId: id, tool: 'select' })
      if (store.find(id)) return write()
      const stop = store.subscribeElement(id, () => {
        stop()
        write()
      })
      return undefined
    },
    onApplyCharacterStyle(style: CharacterStyle) {
      const given = characterFields.filter((field) => style[field] !== undefined)
      const look = Object.fromEntries(given.map((field) => [field, style[field]]))
      const ids = state.get().selectedIds.filter((id) => store.find(id)?.type === 'text')
      design.run(updateElements(store, pageId(), ids, (element) => textPatch(element, look), styleLabel))
    },
    /** Paints what is chosen. */
    handleApplyBrandColor(color: string) {
      const ids = state.get().selectedIds.filter((id) => !store.find(id)?.locked)
      design.run(updateElements(store, pageId(), ids, (element) => textPatch(element, { fill: color }), colorLabel))
    },
  }
}
