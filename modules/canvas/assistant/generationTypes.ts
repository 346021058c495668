import { plainWords } from '~/shared/drawing/templates/matching/requestWords'

/** What can be asked for by itself: it waits in the chat until it is wanted on the page. */
export const generatedKinds = ['gradient', 'shape', 'image', 'logo', 'video', 'chart', 'sticker'] as const
export type GeneratedKind = (typeof generatedKinds)[number]
export type GenerationType = GeneratedKind | 'edit' | 'design' | 'menu'

const nouns: [GeneratedKind, string][] = [
  ['gradient', 'gradient|fargeovergang|gradienten?'],
  ['logo', 'logo|logotype'],
  ['chart', 'chart|graph|diagram|pie chart|bar chart|søylediagram|kakediagram'],
  ['sticker', 'sticker|klistremerke'],
  ['video', 'film|video|clip|footage|videoklipp|filmklipp'],
  ['shape', 'shape|blob|icon|outline|form|figur|ikon'],
  ['image', 'photo|photograph|picture|image|illustration|drawing|painting|foto|bilde|illustrasjon|tegning'],
]
const verbs =
  'add|create|make|generate|render|draw|find|show|give|insert|get|search for|look for|i need|i want|we need|lag|tegn|finn|vis|legg til|jeg trenger|sett inn'
const articles = 'a|an|some|one|another|our|my|new|en|et|ei|vår|vårt|våre|nytt|ny|noen'
/** These point at something that is there already, or begin what it is to become, or to have: "a poster with photos". */
const between = `(?!(?:it|this|that|these|those|the|them|all|every|to|with|and|for|about|of|den|det|disse|alle|til|med|og|om|av|${articles}) )\\S+ `
const byVerb = `^(?:please )?(?:${verbs}) (?:me |us |meg |oss )?(?:(?:${articles}) )*(?:${between}){0,2}?`
const byName = `^(?:(?:${articles}) )*(?:${between}){0,2}?`
const patternsOf = (opening: string) =>
  nouns.map(([kind, names]) => [kind, new RegExp(`${opening}(?:${names})(?: |$)`)] as const)
/** "A photo of a kiln" is new whatever is chosen; "a warmer photo" may be about that. */
const byPlainName = `^(?:(?:stock|a|an|some|another|our|en|et|ei|vår|vårt|noen) )+`
const [ordered, named, plainlyNamed] = [byVerb, byName, byPlainName].map(patternsOf)
/** "Replace photo", "bigger logo": about what is there. */
const isChange =
  /^(?:replace|change|swap|move|remove|delete|resize|align|rotate|flip|turn|crop|bytt|endre|flytt|fjern|slett|roter)\b|^(?:the|den|det)\b|\b(?:bigger|larger|smaller|darker|lighter|større|mindre|mørkere|lysere)\b/

const plainShapes =
  /^(?:draw|tegn) (?:(?:a|an|one|en|et|ei) )?(?:\S+ )?(?:moon|star|heart|arrow|cloud|drop|wave|leaf|sun|crescent|måne|stjerne|hjerte|pil|sky|dråpe|bølge|blad|sol)(?: |$)/
const drawing = /^(?:draw|paint|sketch|illustrate|tegn|mal|skisser) (?!(?:attention|oppmerksomhet|on|over|på)\b)/

/**
 * The thing that somebody asks for by its name; nothing where only a model can tell what is meant. While something is chosen
 * a name may mean that.
 */
export function generatedKindOf(request: string, hasChosen = false): GeneratedKind | undefined {
  const words = plainWords(request)
  if (isChange.test(words)) return undefined
  const patterns = [ordered, hasChosen ? plainlyNamed : named].flatMap((list) => list ?? [])
  const found = patterns.find(([, pattern]) => pattern.test(words))?.[0]
  if (found) return found
  if (plainShapes.test(words)) return 'shape'
  return drawing.test(words) ? 'image' : undefined
}

const pieces =
  /\b(?:headline|title|text|page|background|colou?r|font|button|frame|line|table|bit|little|lot|more|less|overskrift|tittel|tekst|side|bakgrunn|farge|litt)\b/

/** "A kiln": a thing by its bare name, of which a photo is wanted. */
export function isThing(request: string): boolean {
  const words = plainWords(request)
  return /^(?:a|an|some|en|et|ei) (?:\S+ ?){1,5}$/.test(words) && !isChange.test(words) && !pieces.test(words)
}

export type ImageSource = 'generate' | 'brand' | 'stock'

const made = /\b(?:generate|create|make|draw|render|ai image|ai photo|ai generate|tegn|lag|mal)\b/
const ofBrand =
  /\b(?:brand|hub|our image|our photo|our file|company image|company photo|from brand|from files?|brand hub|brand asset|vårt bilde|bildet vårt|vår)\b/

/** Where a picture is to come from: made anew, out of the brand's own files, or from stock. */
export function detectImageSource(request: string): ImageSource {
  const words = request.toLowerCase()
  if (made.test(words)) return 'generate'
  return ofBrand.test(words) ? 'brand' : 'stock'
}
