export type Example = { row: number; input: string; output: string }
/** Makes of a text what the examples make of theirs; nothing where that cannot be done. */
export type Rule = (text: string) => string | undefined

const fits = (examples: Example[], rule: Rule) => examples.every(({ input, output }) => rule(input) === output)

const cases: Rule[] = [
  (text) => text.toUpperCase(),
  (text) => text.toLowerCase(),
  (text) =>
    text.replaceAll(/[\p{L}\p{M}\p{N}]+/gu, (word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase()),
  (text) => text.charAt(0).toUpperCase() + text.slice(1).toLowerCase(),
]

export const learnCaseTransform = (examples: Example[]): Rule | undefined => cases.find((rule) => fits(examples, rule))

/** Something is added around the text, or cut off. */
export function learnAffixTransform(examples: Example[]): Rule | undefined {
  const [first] = examples
  if (!first) return undefined
  const { input, output } = first
  if (output.includes(input)) {
    const at = output.indexOf(input)
    const [before, after] = [output.slice(0, at), output.slice(at + input.length)]
    const rule = (text: string) => before + text + after
    return fits(examples, rule) ? rule : undefined
  }
  const start = input.indexOf(output)
  if (start === -1) return undefined
  const end = input.length - start - output.length
  const rule: Rule = (text) => (text.length < start + end ? undefined : text.slice(start, text.length - end))
  return fits(examples, rule) ? rule : undefined
}

export function learnInitialsTransform(examples: Example[]): Rule | undefined {
  for (const separator of [' ', '-', '_', '.'])
    for (const point of ['', '.']) {
      const rule: Rule = (text) => {
        const initials = text.split(separator).filter(Boolean)
        return initials.map((part) => part.charAt(0).toUpperCase() + point).join('') || undefined
      }
      if (fits(examples, rule)) return rule
    }
  return undefined
}

/** "Smith, John" becomes "John Smith". */
export function learnSwapTransform(examples: Example[]): Rule | undefined {
  for (const separator of [', ', ',', ' - ', '-', '; ', ' ', '|'])
    for (const joiner of [' ', ', ', '-', '_', '.', '']) {
      const rule: Rule = (text) => {
        const parts = text.split(separator).map((part) => part.trim())
        return parts.length === 2 ? parts.toReversed().join(joiner) : undefined
      }
      if (fits(examples, rule)) return rule
    }
  return undefined
}

/** Cutting out a part of fixed length fits by chance more often than the others, so it comes last. */
export const learners = [learnCaseTransform, learnSwapTransform, learnInitialsTransform, learnAffixTransform]
