import { removeElements } from '~/modules/canvas/commands/changeElements'
import { copyElements } from '~/modules/canvas/commands/copyElements'
import { type CanvasAction, changeOf } from '~/modules/canvas/document/canvasAction'
import type { Change } from '~/modules/canvas/document/designStore'
import { fittedPatches } from '~/modules/canvas/document/fittedPatches'
import type { Patches } from '~/modules/canvas/document/withFollowing'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { inFrames } from '~/modules/canvas/editor/pages/framePages'
import { openChange } from '~/modules/canvas/editor/permissions/openChange'
import { textPatch } from '~/modules/canvas/text/textPatch'
import { text } from '~/packages/core/text'
import type { PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { plainLines } from '~/shared/drawing/elements/text/textLines'
import { withMembers } from '~/shared/drawing/page/elementTree'
import { withWholeWords } from '~/shared/drawing/settling/fitChangedTexts'
import { cleanFields, storedFields } from './editFields'
import type { AiEditResult } from './editResult'

export const askLabel = text('editor:history.assistant', 'Change by AI')

/** All that a change of an element means for its words. */
export function patchOf(element: CanvasElement, given: ElementPatch): ElementPatch {
  if (element.type !== 'text') return given
  const words = given.richText && !('text' in given) ? plainLines({ ...element, ...given }) : undefined
  const isRewritten = words !== undefined && words !== plainLines(element)
  const updates = isRewritten ? { ...given, text: words } : given
  const { richText = element.richText, content = element.content, fill: _fill, ...look } = updates
  return 'text' in updates ? updates : { ...updates, ...textPatch({ ...element, richText, content }, look) }
}

const touched = ({ actions }: Change): number =>
  actions.reduce((sum, action) => {
    if (action.type === 'BULK_UPDATE_ELEMENT')
      return sum + new Set(action.changes.map(({ elementId }) => elementId)).size
    if (action.type === 'REMOVE_ELEMENT') return sum + action.elementIds.length
    return sum + 1
  }, 0)

export type Prepared = {
  change: Change
  changedIds: string[]
  /** So many things the rules or a lock keep as they are. */ left: number
}

type Parts = {
  pageId: string
  /** Where new things lie: the page itself, or a frame of an open canvas. */
  sheetId?: string
  created: CanvasElement[]
  ground?: PageBackground
}

/** An answer as one step for the open design, without what may not be changed there. */
export function changeOfResult(
  design: OpenDesign,
  result: AiEditResult,
  { pageId, sheetId = pageId, created, ground }: Parts,
): Prepared {
  const { store } = design
  const elements = store.page(pageId)?.elements ?? []
  const byId = new Map(elements.map((element) => [element.id, element]))
  const updatesOf = new Map<string, ElementPatch>()
  for (const { elementId, updates } of result.updates)
    updatesOf.set(elementId, { ...updatesOf.get(elementId), ...updates })
  const patches = [...updatesOf].flatMap(([elementId, updates]): Patches => {
    const element = byId.get(elementId)
    return element ? [[elementId, patchOf(element, updates)]] : []
  })
  const changes = fittedPatches(store, pageId, patches).flatMap(([elementId, patch]) => {
    const element = byId.get(elementId)
    return element ? [changeOf(element, patch)] : []
  })
  const copies = result.duplications.flatMap(({ elementId, ...given }) => {
    const element = byId.get(elementId)
    if (!element) return []
    const copied = copyElements(withMembers(elements, [elementId]), { x: 20, y: 20 })
    const fields = storedFields(element, cleanFields(element, given))
    const changed = copied.elements.map((one) =>
      copied.rootIds.includes(one.id) ? withWholeWords({ ...one, ...patchOf(one, fields) }) : one,
    )
    return [{ ...copied, elements: changed }]
  })
  const deleted = result.deletions.filter((id) => byId.has(id))
  const locked = deleted.filter((id) => byId.get(id)?.locked).length
  const actions: CanvasAction[] = [
    ...(changes.length > 0 ? [{ type: 'BULK_UPDATE_ELEMENT' as const, pageId, changes }] : []),
    ...(deleted.length > locked ? removeElements(store, pageId, deleted).actions : []),
    ...(created.length > 0 ? [{ type: 'ADD_ELEMENT' as const, pageId: sheetId, elements: created }] : []),
    ...copies.map(({ elements: added, copiedIds }) => ({
      type: 'ADD_ELEMENT' as const,
      pageId,
      elements: added,
      copiedIds,
    })),
    ...(ground ? [{ type: 'UPDATE_PAGE' as const, pageId: sheetId, next: { background: ground } }] : []),
  ]
  const wanted = inFrames(store, { label: askLabel, actions })
  const { change } = openChange(design, wanted)
  const changedIds = change.actions.flatMap((action) => {
    if (action.type === 'BULK_UPDATE_ELEMENT') return action.changes.map(({ elementId }) => elementId)
    return action.type === 'ADD_ELEMENT' ? action.elements.flatMap(({ id, parentId }) => (parentId ? [] : id)) : []
  })
  return { change, changedIds, left: touched(wanted) - touched(change) + locked }
}
