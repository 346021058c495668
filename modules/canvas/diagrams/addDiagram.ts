import { copyElements } from '~/modules/canvas/commands/copyElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { scaleElementToFormat } from '~/modules/canvas/resize/scaleElementToFormat'
import { getDefaultTextStyle } from '~/modules/canvas/text/defaultTextStyle'
import { measureText } from '~/shared/drawing/elements/text/measureText'
import { scaleOnPage } from '~/modules/canvas/tools/sizeOnPage'
import { translations } from '~/packages/core/translations'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import type { DiagramColorScheme } from './colorSchemes'
import type { DiagramKind } from './diagramKinds'

/** No wider or higher than this share of the page. */
const largestShare = 0.8

/** Words are in the middle of their shapes once the browser has laid them out. */
function centred(text: CanvasElement): CanvasElement {
  const { y = 0, height = 0 } = text
  const measured = measureText(text) || height
  return { ...text, y: y + (height - measured) / 2, height: measured }
}

/** Puts a diagram of some items onto the open page, as one element with ids of its own. */
export async function addDiagram(
  editor: CanvasEditor,
  { name, layout }: DiagramKind,
  items: string[],
  scheme: DiagramColorScheme,
): Promise<void> {
  const place = editor.placeNow()
  const { fontFamily } = getDefaultTextStyle()
  await ensureFontLoaded(fontFamily)
  const drawn = layout(items, scheme, 0, 0)
  const { width = 1, height = 1 } = drawn.at(-1) ?? {}
  const scale = scaleOnPage(editor.pageBox(), { width, height }, largestShare)
  const sized = drawn.map((part) => {
    const next = scaleElementToFormat(part, scale, scale)
    if (next.type === 'diagram') return { ...next, name: translations.t(name.key, name.english) }
    return next.type === 'text' ? centred({ ...next, fontFamily }) : next
  })
  editor.addTogether(copyElements(sized, { x: 0, y: 0 }).elements, place)
}
