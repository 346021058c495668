import { translations } from '~/packages/core/translations'

const nameOf = (name: string, copy: number): string =>
  copy === 1
    ? translations.t('projects:copyName', '{{name}} (Copy)', { name })
    : translations.t('projects:copyNumber', '{{name}} (Copy {{number}})', { name, number: copy })

/** What a copy is a copy of: "Autumn glazes" for "Autumn glazes (Copy 2)". */
export function originalName(name: string): string {
  const first = nameOf('', 1)
  if (name.endsWith(first)) return name.slice(0, -first.length)
  const [before = '', after = ''] = nameOf('', 2).split('2')
  const end = name.lastIndexOf(before)
  const number = name.slice(end + before.length, name.length - after.length)
  return end > 0 && name.endsWith(after) && /^\d+$/.test(number) ? name.slice(0, end) : name
}

/** "Autumn glazes (Copy)", or the first number that is free. */
export function freeCopyName(name: string, taken: string[]): string {
  const original = originalName(name)
  const known = new Set(taken.map((one) => one.toLowerCase()))
  let copy = 1
  while (known.has(nameOf(original, copy).toLowerCase())) copy++
  return nameOf(original, copy)
}

/** The same where the others are not at hand: a copy of a copy counts on. */
export const copyName = (name: string): string => freeCopyName(name, [name])
