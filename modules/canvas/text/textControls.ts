import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import { ensureFontLoaded, type WorkspaceFont } from '~/modules/vectors/services/fontLoading'
import { rememberTextStyle } from './defaultTextStyle'
import { weightOf } from './fonts'
import { closestFontWeight, hasItalic } from './fontWeights'
import { setTextLook } from './setTextLook'
import { savedTextRange } from './textSelection'

type Editor = Pick<CanvasEditor, 'design' | 'view'>

/** Whoever waits longer for a typeface sees the one that stands in for it. */
const patience = 3000
let chosen = 0

/** A text in another family, in the nearest weight that it has, and upright where it has no italics. */
export const familyLook =
  (fontFamily: string) =>
  ({ fontWeight = '400', fontStyle }: CanvasElement): ElementPatch => {
    const weight = closestFontWeight(fontFamily, fontWeight)
    return {
      fontFamily,
      ...(weight !== weightOf(fontWeight) && { fontWeight: weight }),
      ...(fontStyle === 'italic' && !hasItalic(fontFamily) && { fontStyle: undefined }),
    }
  }

/** Measures only once the typeface is there. What was chosen or marked meanwhile holds instead. */
export async function setFontFamily(
  editor: Editor,
  ids: string[],
  family: string,
  files: WorkspaceFont[],
): Promise<void> {
  const turn = ++chosen
  const marked = savedTextRange.get()
  const late = new Promise<void>((resolve) => setTimeout(resolve, patience))
  await Promise.race([ensureFontLoaded(family, files, [400, 700]), late])
  if (turn !== chosen || marked !== savedTextRange.get()) return
  setTextLook(editor, ids, familyLook(family))
  rememberTextStyle({ fontFamily: family })
}

const decorationsOf = (line: string | undefined) => (line ?? '').split(' ').filter((part) => part && part !== 'none')

/** Words can be underlined and struck through at once. */
export const toggleDecoration =
  (line: 'underline' | 'line-through', isOn: boolean) =>
  ({ textDecoration }: CanvasElement): ElementPatch => {
    const others = decorationsOf(textDecoration).filter((each) => each !== line)
    return { textDecoration: [...others, ...(isOn ? [] : [line])].join(' ') || 'none' }
  }
