import { readColor } from '~/packages/core/brand/readColor'
import type { WrittenFields } from './elementActs'

const sameForm = (color: string) => readColor(color) ?? color.trim().toLowerCase()

const colorOfWords = /(?:^|[;"'\s])color:\s*([^;"']+)/gi

/** All colours in which words are written: that of the text, and those that single words have for themselves. */
const colorsIn = ({ fill, richText }: WrittenFields): string[] => [
  ...(fill === undefined ? [] : [typeof fill === 'string' ? sameForm(fill) : 'gradient']),
  ...Array.from((typeof richText === 'string' ? richText : '').matchAll(colorOfWords), ([, color = '']) =>
    sameForm(color),
  ),
]

/** Whether a text keeps to the colours that are left to it. Those that it has already are no new ones. */
export function takesColors(patch: WrittenFields, element: WrittenFields, allowed: string[]): boolean {
  const known = new Set([...allowed.map(sameForm), ...colorsIn(element)])
  return colorsIn(patch).every((color) => known.has(color))
}
