import { type Text, text } from '~/packages/core/text'

export const fontWeights: { value: string; label: Text }[] = [
  { value: '400', label: text('editor:weight.regular', 'Regular') },
  { value: '500', label: text('editor:weight.medium', 'Medium') },
  { value: '600', label: text('editor:weight.semibold', 'Semibold') },
  { value: '700', label: text('editor:weight.bold', 'Bold') },
]

const named: Record<string, string> = { normal: '400', bold: '700' }

/** The weight as a number, however it is stored. */
export const weightOf = (weight: string | number | undefined): string => named[weight ?? 'normal'] ?? String(weight)
