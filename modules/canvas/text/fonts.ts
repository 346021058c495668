import { type Text, text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { weightsOf } from '~/shared/fonts/fontWeights'

const fontWeights: { value: string; label: Text }[] = [
  { value: '100', label: text('editor:weight.thin', 'Thin') },
  { value: '200', label: text('editor:weight.extraLight', 'Extra light') },
  { value: '300', label: text('editor:weight.light', 'Light') },
  { value: '400', label: text('editor:weight.regular', 'Regular') },
  { value: '500', label: text('editor:weight.medium', 'Medium') },
  { value: '600', label: text('editor:weight.semibold', 'Semibold') },
  { value: '700', label: text('editor:weight.bold', 'Bold') },
  { value: '800', label: text('editor:weight.extraBold', 'Extra bold') },
  { value: '900', label: text('editor:weight.black', 'Black') },
]
const usual = [400, 500, 600, 700]

/** The weights to choose from in a family, with the one that a text has now. */
export function offeredWeights(family = '', now?: string): { value: string; label: Text }[] {
  const known = weightsOf(family)
  const offered = known.length ? known : usual
  return fontWeights.filter(({ value }) => value === now || offered.includes(Number(value)))
}

const named: Record<string, string> = { normal: '400', bold: '700' }

/** The weight as a number, however it is stored. */
export const weightOf = (weight: string | number | undefined): string => named[weight ?? 'normal'] ?? String(weight)

/** The families of a design, each once for every text that has it. */
export const usedFonts = (pages: DesignPage[]): string[] =>
  pages.flatMap(({ elements }) => elements.flatMap(({ fontFamily }) => fontFamily ?? []))
