import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { ensureFontLoaded, type WorkspaceFont } from '~/shared/fonts/fontLoading'
import { rememberTextStyle } from './defaultTextStyle'
import { weightOf } from './fonts'
import { closestFontWeight, hasItalic } from '~/shared/fonts/fontWeights'
import { setTextLook } from './setTextLook'
import { decorationsOf } from './textPatch'
import { markedRange, savedTextRange } from './textSelection'
import { summarizeSelectionStyle } from './useTextLook'

type Editor = Pick<CanvasEditor, 'design' | 'view'>

/** Whoever waits longer for a typeface sees the one that stands in for it. */
const patience = 3000
let chosen = 0

type Wanted = Pick<CanvasElement, 'fontWeight' | 'fontStyle'>

/** How texts were before somebody began to go through the families, some of which have few forms. */
const started = new Map<string, Wanted>()
export const beginFontChoice = (): void => started.clear()

/** A text in another family, in the nearest weight that it has, and upright where it has no italics. */
function familyLook(fontFamily: string, { fontWeight, fontStyle }: CanvasElement, wanted: Wanted): ElementPatch {
  const weight = closestFontWeight(fontFamily, wanted.fontWeight ?? '400')
  const isItalic = wanted.fontStyle === 'italic' && hasItalic(fontFamily)
  return {
    fontFamily,
    ...(weight !== weightOf(fontWeight) && { fontWeight: weight }),
    ...(isItalic !== (fontStyle === 'italic') && { fontStyle: isItalic ? 'italic' : undefined }),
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
  const range = markedRange()
  const isMixed = range && summarizeSelectionStyle(range).mixed.has('fontWeight')
  setTextLook(editor, ids, (element) => {
    const { id, fontWeight, fontStyle } = element
    const wanted = (!isMixed && started.get(id)) || { fontWeight, fontStyle }
    if (!isMixed) started.set(id, wanted)
    return familyLook(family, element, wanted)
  })
  rememberTextStyle({ fontFamily: family })
}

export const toggleDecoration =
  (line: 'underline' | 'line-through', isOn: boolean) =>
  ({ textDecoration }: CanvasElement): ElementPatch => {
    const others = decorationsOf(textDecoration).filter((each) => each !== line)
    return { textDecoration: [...others, ...(isOn ? [] : [line])].join(' ') || 'none' }
  }
