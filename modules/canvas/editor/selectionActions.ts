import { type Level, arrangeElements } from '~/modules/canvas/commands/arrange'
import { addAutoLayout } from '~/modules/canvas/commands/autoLayout'
import { duplicateElements } from '~/modules/canvas/commands/copyElements'
import { groupElements, ungroupElements } from '~/modules/canvas/commands/group'
import { maskElements } from '~/modules/canvas/commands/mask'
import { isShape } from '~/modules/canvas/document/shapePath'
import type { BooleanOperation } from '~/shared/drawing/vectors/paths/combinePaths'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import type { CanvasEditor } from './CanvasEditorContext'
import { tellNotCombined } from './tellNotCombined'

/** What keys, menus and buttons do with the chosen elements. */
export function selectionActions(editor: CanvasEditor) {
  const { design, guardedDeleteElements, guardedToggleLock, onSetImageAsBackground } = editor
  const { store, state } = design
  const chosen = () => state.get().selectedIds
  const pageId = () => state.get().pageId
  const siblings = () => store.memberIds(pageId(), state.get().enteredId)
  return {
    remove: () => guardedDeleteElements(chosen()),
    toggleLock: () => guardedToggleLock(...chosen()),
    arrange: (level: Level) => design.run(arrangeElements(store, pageId(), chosen(), level)),
    duplicate() {
      const { width = 0 } = store.page(pageId()) ?? {}
      const step = Math.max(1, Math.round(width / 100))
      const { change, rootIds } = duplicateElements(store, pageId(), chosen(), { x: step, y: step })
      design.run(change, rootIds)
    },
    group() {
      const groupId = crypto.randomUUID()
      design.run(groupElements(store, pageId(), chosen(), groupId), [groupId])
    },
    mask() {
      const groupId = crypto.randomUUID()
      design.run(maskElements(store, pageId(), chosen(), groupId), [groupId])
    },
    addAutoLayout() {
      const added = addAutoLayout(store, pageId(), chosen(), crypto.randomUUID())
      if (added) design.run(added.change, [added.frameId])
    },
    /** Joins what is chosen to one shape. The library for it comes with the first time. */
    async combine(operation: BooleanOperation) {
      const ids = chosen()
      const page = pageId()
      const { combineElementsBoolean, replaceByShape } = await loadWithRetry(
        () => import('~/modules/canvas/commands/combineElements'),
      )
      const elements = ids.flatMap((id) => store.find(id) ?? [])
      const result = combineElementsBoolean(elements, operation, store.find)
      if (!result.success) return tellNotCombined(elements.every(isShape), result.isEmpty)
      const shape = { ...result.newElement, id: crypto.randomUUID() }
      design.run(replaceByShape(store, page, shape, result.deleteIds), [shape.id])
    },
    ungroup() {
      const groups = chosen().filter((id) => store.find(id)?.type === 'group')
      const members = groups.flatMap((id) => store.memberIds(pageId(), id))
      design.run(ungroupElements(store, pageId(), groups), members)
    },
    chooseAll: () =>
      design.select(
        siblings().filter((id) => !store.find(id)?.locked && store.find(id)?.visible !== false),
        state.get().enteredId,
      ),
    /** In the order in which they lie, from the one chosen now. */
    chooseNext(step: 1 | -1) {
      const ids = siblings()
      const at = ids.indexOf(chosen()[0] ?? '')
      const next = ids[at === -1 ? (step === 1 ? 0 : ids.length - 1) : (at + step + ids.length) % ids.length]
      if (next) design.select([next], state.get().enteredId)
    },
    setAsBackground() {
      const [id] = chosen()
      if (id) onSetImageAsBackground({ id })
    },
  }
}

export type SelectionActions = ReturnType<typeof selectionActions>
