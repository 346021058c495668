import { type Text, text } from '~/packages/core/text'

/** A kind of design that somebody names. */
export type CreationIntent = { id: string; keywords: string[] }

/** A word that says too little alone, with what people mean by it. */
export type AmbiguousTerm = { keyword: string; options: { intentId: string; label: Text }[] }

type IntentResult = { intent: CreationIntent | null; needsClarification: boolean; ambiguousTerm: AmbiguousTerm | null }

const intents: CreationIntent[] = [
  { id: 'instagramPost', keywords: ['instagram', 'innlegg på insta'] },
  { id: 'facebookPost', keywords: ['facebook'] },
  { id: 'linkedinPost', keywords: ['linkedin'] },
  { id: 'businessCard', keywords: ['business card', 'visiting card', 'visittkort'] },
  { id: 'thankYouCard', keywords: ['thank-you card', 'thank you card', 'takkekort'] },
  {
    id: 'greetingCard',
    keywords: ['greeting card', 'birthday card', 'christmas card', 'gratulasjonskort', 'julekort'],
  },
  { id: 'giftCard', keywords: ['gift card', 'voucher', 'gavekort'] },
  { id: 'menuCard', keywords: ['menu', 'meny'] },
  { id: 'priceTag', keywords: ['price tag', 'prislapp'] },
  { id: 'giftTag', keywords: ['gift tag', 'gavelapp'] },
  { id: 'careTag', keywords: ['care tag', 'vaskelapp'] },
  { id: 'postcard', keywords: ['postcard', 'postkort'] },
  { id: 'poster', keywords: ['poster', 'plakat'] },
  { id: 'flyer', keywords: ['flyer', 'leaflet', 'flygeblad', 'løpeseddel'] },
  { id: 'label', keywords: ['label', 'etikett'] },
  { id: 'story', keywords: ['story', 'stories', 'historie'] },
  { id: 'invitation', keywords: ['invitation', 'invitasjon'] },
]

const cards = [
  { intentId: 'businessCard', label: text('studio:intents.businessCard', 'Business card') },
  { intentId: 'thankYouCard', label: text('studio:intents.thankYouCard', 'Thank-you card') },
  { intentId: 'greetingCard', label: text('studio:intents.greetingCard', 'Greeting card') },
  { intentId: 'giftCard', label: text('studio:intents.giftCard', 'Gift card') },
]
const posts = [
  { intentId: 'instagramPost', label: text('studio:intents.instagramPost', 'Instagram post') },
  { intentId: 'facebookPost', label: text('studio:intents.facebookPost', 'Facebook post') },
  { intentId: 'linkedinPost', label: text('studio:intents.linkedinPost', 'LinkedIn post') },
  { intentId: 'story', label: text('studio:intents.story', 'Story') },
]
const tags = [
  { intentId: 'priceTag', label: text('studio:intents.priceTag', 'Price tag') },
  { intentId: 'giftTag', label: text('studio:intents.giftTag', 'Gift tag') },
  { intentId: 'careTag', label: text('studio:intents.careTag', 'Care tag') },
]
const ambiguousTerms: AmbiguousTerm[] = [
  { keyword: 'card', options: cards },
  { keyword: 'kort', options: cards },
  { keyword: 'post', options: posts },
  { keyword: 'innlegg', options: posts },
  { keyword: 'tag', options: tags },
  { keyword: 'lapp', options: tags },
]

/** Where a word stands in a wish, also as several: a "vintage" market asks for no tag. */
const placeOf = (prompt: string, keyword: string) =>
  prompt.toLowerCase().search(new RegExp(`(?<!\\p{L})${keyword}s?(?!\\p{L})`, 'u'))

/** The kind of design that a wish names, by the longest words; else the first of its words that may mean several kinds. */
export function detectCreationIntent(prompt: string): IntentResult {
  const words = prompt.toLowerCase().trim()
  let best: { intent: CreationIntent | null; score: number } = { intent: null, score: 0 }
  for (const intent of intents) {
    const score = intent.keywords.reduce((sum, keyword) => sum + (words.includes(keyword) ? keyword.length : 0), 0)
    if (score > best.score) best = { intent, score }
  }
  const ambiguousTerm = best.intent
    ? null
    : (ambiguousTerms.find(({ keyword }) => placeOf(words, keyword) >= 0) ?? null)
  return { intent: best.intent, needsClarification: ambiguousTerm !== null, ambiguousTerm }
}

/** The same wish, with what was meant in the place of the word that said too little. */
export function clarifiedWish(prompt: string, { keyword }: AmbiguousTerm, meant: string): string {
  const at = placeOf(prompt, keyword)
  return at < 0 ? meant : `${prompt.slice(0, at)}${meant}${prompt.slice(at + keyword.length)}`
}
