import { letters, roman } from '~/shared/writing/counting'
import {
  bulletedLevels,
  bullets,
  type ListLevelFormat,
  listSchemes,
  listStyles,
  numberedLevels,
  parseListLevelFormats,
} from './listFormats'

const written: Record<string, ((count: number) => string) | undefined> = {
  'decimal-leading-zero': (count) => String(count).padStart(2, '0'),
  'lower-alpha': letters,
  'upper-alpha': (count) => letters(count).toUpperCase(),
  'lower-roman': roman,
  'upper-roman': (count) => roman(count).toUpperCase(),
  none: () => '',
}

/** A number as lists of this style write it. */
export const writeCount = (style: string, count: number): string => (written[style] ?? String)(count)

/** How each level of a list is marked. */
export function listLevelsOf({ dataset, localName }: HTMLElement): ListLevelFormat[] {
  const levels =
    parseListLevelFormats(dataset.listLevels) ??
    listSchemes[dataset.listScheme ?? ''] ??
    (localName === 'ol' ? numberedLevels : bulletedLevels)
  const top = listStyles[dataset.listStyle ?? '']
  return top ? [top, ...levels.slice(1)] : levels
}

export const levelOfItem = ({ dataset }: HTMLElement): number =>
  Math.min(8, Math.max(0, Number(dataset.listLevel) || 0))

/** What stands before each item of a list, in their order. */
export function itemLabels(list: HTMLElement): Map<HTMLElement, string> {
  const levels = listLevelsOf(list)
  const counts = Array.from({ length: 9 }, () => 0)
  counts[0] = (Number(list.getAttribute('start')) || 1) - 1
  const labels = new Map<HTMLElement, string>()
  for (const item of list.querySelectorAll<HTMLElement>(':scope > li')) {
    const level = levelOfItem(item)
    counts[level] = (counts[level] ?? 0) + 1
    counts.fill(0, level + 1)
    const { style = 'disc', before = '', after = '', legal = false } = levels[level] ?? {}
    const numbers = counts
      .slice(legal ? 0 : level, level + 1)
      .map((count, at) => writeCount(legal && at < level ? 'decimal' : style, count))
    labels.set(item, bullets[style] ?? (style === 'none' ? '' : `${before}${numbers.join('.')}${after}`))
  }
  return labels
}
