import { kindOf } from './elementKinds'
import type { ElementView, RuleSelector } from './profileBody'

/** Whether words match a pattern; on a server the pattern of a stranger must not run for as long as it likes. */
export type MatchText = (pattern: RegExp, words: string) => boolean

const matchText: MatchText = (pattern, words) => pattern.test(words)

function contentTest(pattern: string, match: MatchText): (words: string) => boolean {
  try {
    const expression = new RegExp(pattern)
    return (words) => match(expression, words)
  } catch {
    return (words) => words.includes(pattern)
  }
}

/** Reads a selector once, for any number of elements. */
export function selectorTest(
  { byTag, byRole, byName, byContentMatch }: RuleSelector,
  match = matchText,
): (element: ElementView) => boolean {
  const name = byName?.toLowerCase()
  const fitsContent = byContentMatch ? contentTest(byContentMatch, match) : undefined
  return (element) =>
    (!byTag || element.type === byTag || kindOf(element.type) === byTag) &&
    (!byRole || element.role === byRole) &&
    (!name || !!element.name?.toLowerCase().includes(name)) &&
    (!fitsContent || (!!element.text && fitsContent(element.text)))
}

export const matchesSelector = (element: ElementView, selector: RuleSelector): boolean =>
  selectorTest(selector)(element)
