import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { Option } from '~/shared/ui/options'
import { type Text, text } from '~/packages/core/text'

/** Served with the application. */
const ownFamilies = ['Golos Text', 'Funnel Display']

/** The fonts that a text can have: those of the house, and those that the design brought along. */
export function fontOptions(pages: DesignPage[]): Option[] {
  const brought = pages.flatMap(({ elements }) => elements.flatMap(({ fontFamily }) => fontFamily ?? []))
  const others = [...new Set(brought)].filter((family) => !ownFamilies.includes(family))
  return [...ownFamilies, ...others.toSorted()].map((family) => ({ value: family, label: family }))
}

export const fontWeights: { value: string; label: Text }[] = [
  { value: '400', label: text('editor:weight.regular', 'Regular') },
  { value: '500', label: text('editor:weight.medium', 'Medium') },
  { value: '600', label: text('editor:weight.semibold', 'Semibold') },
  { value: '700', label: text('editor:weight.bold', 'Bold') },
]

const named: Record<string, string> = { normal: '400', bold: '700' }

/** The weight as a number, however it is stored. */
export const weightOf = (weight: string | number | undefined): string => named[weight ?? 'normal'] ?? String(weight)
