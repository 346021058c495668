import type { DesignStore } from '~/modules/canvas/document/designStore'
import { shapeName } from '~/modules/canvas/tools/newElements'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { moreShapes, plainShapes } from '~/shared/drawing/elements/shape/shapeNames'
import type { CanvasElement } from '~/shared/drawing/page/element'

export type LayerRow = { element: CanvasElement; depth: number; isOpen?: boolean }

/** The layers of a page as they are read: the uppermost first, members below their container while it is open. */
export function layerRows(store: DesignStore, pageId: string, openIds: ReadonlySet<string>): LayerRow[] {
  const rowsOf = (containerId: string | undefined, depth: number): LayerRow[] =>
    store
      .memberIds(pageId, containerId)
      .toReversed()
      .flatMap((id) => {
        const element = store.find(id)
        if (!element) return []
        const isOpen = store.memberIds(pageId, id).length ? openIds.has(id) : undefined
        return [{ element, depth, isOpen }, ...(isOpen ? rowsOf(id, depth + 1) : [])]
      })
  return rowsOf(undefined, 0)
}

/** What is new is kept with an English name, and is shown by its kind in the language of the reader. */
const newNames = new Map<string | undefined, Text>([
  ...[...plainShapes, ...moreShapes].map(([shape, label]): [string, Text] => [shapeName(shape), label]),
  ['Line', text('editor:tools.line', 'Line')],
  ['Arrow', text('editor:tools.arrow', 'Arrow')],
  ['Path', text('editor:layers.path', 'Path')],
  ['Image', text('editor:photo.title', 'Image')],
  ['Table', text('editor:table.title', 'Table')],
  ['QR code', text('editor:qrCode.title', 'QR code')],
  ['Frame', text('editor:tools.frame', 'Frame')],
  ['Mask', text('editor:mask.title', 'Mask')],
  ['Group', text('editor:layers.group', 'Group')],
])

/** A layer is called as somebody has called it, else by what can be read on it, even where it got a name when it was new. */
export function layerName({ text: words, name, type, isNamed }: CanvasElement): string {
  const label = newNames.get(name)
  const ownName = label && !isNamed ? translations.t(label.key, label.english) : name
  return (isNamed && name) || words?.replaceAll(/\s+/g, ' ').trim() || ownName || type
}
