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

/** What is new is kept with an English name, and is shown by its kind in the language of the reader; so is what has no name. */
const newNames = new Map<string, Text>([
  ...[...plainShapes, ...moreShapes].map(([shape, label]): [string, Text] => [shapeName(shape).toLowerCase(), label]),
  ['line', text('editor:tools.line', 'Line')],
  ['arrow', text('editor:tools.arrow', 'Arrow')],
  ['path', text('editor:layers.path', 'Path')],
  ['svg-path', text('editor:layers.path', 'Path')],
  ['image', text('editor:photo.title', 'Image')],
  ['table', text('editor:table.title', 'Table')],
  ['qr code', text('editor:qrCode.title', 'QR code')],
  ['qrcode', text('editor:qrCode.title', 'QR code')],
  ['frame', text('editor:tools.frame', 'Frame')],
  ['mask', text('editor:mask.title', 'Mask')],
  ['group', text('editor:layers.group', 'Group')],
  ['background', text('editor:page.background', 'Background')],
])

/** A layer is called as somebody has called it, else by what can be read on it, even where it got a name when it was new. */
export function layerName({ text: words, name, type, isNamed }: CanvasElement): string {
  const label = newNames.get((name || type).toLowerCase())
  const ownName = label && !isNamed ? translations.t(label.key, label.english) : name
  return (isNamed && name) || words?.replaceAll(/\s+/g, ' ').trim() || ownName || type
}
