import type { CanvasElement } from '~/shared/drawing/page/element'
import type { EditAnswer } from './editResult'

type Edits = NonNullable<EditAnswer['edits']>
type BrandFont = { family: string; role: string }

/** Typefaces that the brand does not have become those that it has for headings, or for all else. */
export function remapFontEdits(edits: Edits, fonts: BrandFont[], elementsById: Map<string, CanvasElement>): Edits {
  const [first] = fonts
  if (!first) return edits
  const own = new Set(fonts.map(({ family }) => family.toLowerCase()))
  const familyFor = (role: string) => (fonts.find((font) => font.role === role) ?? first).family
  return edits.map((edit) => {
    const { property, value, elementId } = edit
    if (property !== 'fontFamily' || typeof value !== 'string' || own.has(value.toLowerCase())) return edit
    const { fontSize = 0, fontWeight } = elementsById.get(elementId) ?? {}
    const weight = fontWeight === 'bold' ? 700 : Number(fontWeight) || 0
    return { ...edit, value: familyFor(fontSize >= 24 || weight >= 600 ? 'heading' : 'body') }
  })
}
