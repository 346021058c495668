import type { TextFields } from '~/shared/drawing/page/textFields'

/** The axes of a variable font as CSS takes them; nothing where none is set. */
export function fontVariationSettings(text: TextFields): string | undefined {
  const axes = {
    wght: text.fontVariationWeight,
    wdth: text.fontVariationWidth,
    slnt: text.fontVariationSlant,
    ital: text.fontVariationItalic,
    opsz: text.fontVariationOpticalSize,
    ...text.fontVariationCustomAxes,
  }
  const set = Object.entries(axes).filter(([, value]) => value !== undefined)
  return set.map(([tag, value]) => `"${tag}" ${value}`).join(', ') || undefined
}
