import type { SourceText } from './sourceTexts'

const order = ['zero', 'one', 'two', 'few', 'many', 'other']
/** They have a form of their own for whole millions, and use the one for several there. */
const withMillions = new Set(['es', 'fr', 'it', 'pt', 'ca'])

/** The plural forms in which a language writes, as `Intl.PluralRules` names them. */
export function formsOf(language: string): string[] {
  const { pluralCategories } = new Intl.PluralRules(language).resolvedOptions()
  const isWithout = withMillions.has(language.split('-')[0]!)
  return order.filter((form) => pluralCategories.some((one) => one === form) && !(form === 'many' && isWithout))
}

const between = ' | '
export const splitForms = (line: string): string[] => line.split(between)
export const joinForms = (forms: string[]): string => (new Set(forms).size === 1 ? forms[0]! : forms.join(between))

/** The English of a text as it stands in the files of other languages: "{{count}} deal | {{count}} deals". */
export function englishLine({ forms }: Pick<SourceText, 'forms'>): string {
  const several = forms._other ?? forms[''] ?? forms._one ?? ''
  return joinForms([forms._one ?? several, several])
}
