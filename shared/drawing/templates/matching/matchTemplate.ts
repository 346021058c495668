import { plainWords } from './requestWords'
import { templateKinds } from './templateKinds'

/** What a list knows of a template. */
export type ListedTemplate = {
  id: string
  name: string
  category?: string | null
  rootCategory?: string
  tags?: string[] | null
  updated_at?: string | null
  created_at?: string | null
}

export type TemplateMatch<Template extends ListedTemplate = ListedTemplate> = {
  template: Template
  category: string
  /** 0.5 says that nothing speaks for this one but the kind of design that was asked for. */
  confidence: number
  matchedKeyword: string
}

type Category = { category: string; matchedKeyword: string; confidence: number }

/** The kind of design that a wish names, by the longest of its words that is known. */
export function detectTemplateCategory(request: string): Category | null {
  const words = ` ${plainWords(request)} `
  const found = templateKinds
    .flatMap(({ category, keywords }) => keywords.map((keyword) => ({ category, keyword })))
    .filter(({ keyword }) => words.includes(` ${keyword} `))
    .reduce<{ category: string; keyword: string } | null>(
      (best, next) => (best && best.keyword.length >= next.keyword.length ? best : next),
      null,
    )
  if (!found) return null
  const { category, keyword } = found
  return { category, matchedKeyword: keyword, confidence: Math.min(1, 0.55 + 0.025 * keyword.length) }
}

const socialPoints: [words: string[], points: number][] = [
  [['instagram', 'ig', 'insta'], 3],
  [['facebook', 'fb'], 2],
  [['linkedin'], 2],
  [['twitter', 'x post'], 2],
  [['story'], 2],
  [['post'], 1],
]
const day = 86_400_000

function pointsForCategory(template: ListedTemplate, wanted: string): number {
  const own = [template.category, template.rootCategory].flatMap((name) => plainWords(name ?? '') || [])
  if (own.includes(wanted)) return 10
  return own.some((name) => name.includes(wanted) || wanted.includes(name)) ? 5 : 0
}

/** How well a template fits a wish in plain words. That it is new says something only where it fits at all. */
export function scoreTemplateForPrompt(template: ListedTemplate, request: string, category: string): number {
  const words = plainWords([template.name, ...(template.tags ?? [])].join(' '))
  const ofNetworks = category === 'social' ? socialPoints : []
  const points =
    pointsForCategory(template, category) +
    ofNetworks.reduce((sum, [names, worth]) => sum + (names.some((name) => words.includes(name)) ? worth : 0), 0) +
    request.split(' ').reduce((sum, word) => sum + (word.length >= 4 && words.includes(word) ? 2 : 0), 0)
  const changed = Date.parse(template.updated_at ?? template.created_at ?? '')
  if (points === 0 || Number.isNaN(changed)) return points
  return points + Math.max(0, 1 - (Date.now() - changed) / day / 365)
}

/** "Make a poster", "I need a menu for Saturday", "Lag en plakat". */
const asksToMake =
  /^(?:(?:please|can you|could you|kan du|hi|hei) )*(?:create|make|design|build|generate|draft|prepare|set up|give me|i need|i want|we need|we want|i would like|lag|design|vi trenger|jeg trenger|jeg vil ha)\b/
const joins = 'for|about|with|to|from|of|like|in|on|at|that|saying|announcing|om|med|til|fra|av|som|på|i'
/** "Poster for the spring fair", "A small menu"; never "Menu prices in bold". */
const beginsWithKind = (words: string, keyword: string): boolean =>
  new RegExp(`^(?:(?:a|an|new|en|et|ei|ny|nytt)\\s)*(?:\\S+\\s){0,3}?${keyword}(?: (?:${joins}) |$)`).test(words)
/** It is about what there is already, or about a piece of a design. */
const isNoDesign =
  /^(?:change|move|remove|delete|align|translate|resize|rewrite|replace|endre|flytt|fjern|slett|bytt|oversett)\b|\b(?:this|these|that|it|the|den|det|denne|dette)\s(?:\S+\s){0,2}(?:bigger|larger|smaller|darker|lighter|brighter|bolder|større|mindre|mørkere|lysere)\b|^make (?:this|it|them|the|all|every)\b|^gjør\b/

/** Whether somebody asks for a whole design, of which kind, and in plain words. */
export function designRequest(request: string): (Category & { words: string }) | null {
  const words = plainWords(request)
  const found = words && !isNoDesign.test(words) ? detectTemplateCategory(request) : null
  return found && (asksToMake.test(words) || beginsWithKind(words, found.matchedKeyword)) ? { ...found, words } : null
}

/** The template that fits a wish for a design best; nothing where no design is asked for, or none fits. */
export function matchTemplateForPrompt<Template extends ListedTemplate>(
  request: string,
  templates: Template[],
): TemplateMatch<Template> | null {
  const asked = designRequest(request)
  const [first] = templates
  if (!asked || !first) return null
  const { category, matchedKeyword, confidence, words } = asked
  const [best] = templates
    .map((template) => ({ template, score: scoreTemplateForPrompt(template, words, category) }))
    .filter(({ score }) => score > 0)
    .toSorted((one, other) => other.score - one.score)
  if (best) return { template: best.template, category, matchedKeyword, confidence }
  return confidence >= 0.7 ? { template: first, category, matchedKeyword, confidence: 0.5 } : null
}

/** Whether a match is more than the best of what there is: it is of the kind that was asked for. */
export const isRightKind = ({ template, category }: TemplateMatch): boolean => {
  const { keywords = [] } = templateKinds.find((kind) => kind.category === category) ?? {}
  const words = ` ${plainWords([template.name, ...(template.tags ?? [])].join(' '))} `
  return pointsForCategory(template, category) > 0 || keywords.some((keyword) => words.includes(` ${keyword} `))
}
