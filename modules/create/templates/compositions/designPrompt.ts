import { type Text, text } from '~/packages/core/text'
import type { PageSize } from '~/modules/create/services/sizes/pageSize'
import type { CompositionLayout } from './compositionPreview'

export type ContentType = PageSize & { id: string; name: Text; keywords: string[] }

/** What a design is for, with the words and the layouts that go with it. */
export type Purpose = {
  id: string
  name: Text
  keywords: string[]
  /** Where the wish itself says nothing more. */
  headline: Text
  cta?: Text
  badge?: Text
  layouts: [CompositionLayout, CompositionLayout, CompositionLayout]
}

const type = (
  id: string,
  name: Text,
  size: [number, number, PageSize['unit']?],
  ...keywords: string[]
): ContentType => ({
  id,
  name,
  width: size[0],
  height: size[1],
  unit: size[2] ?? 'px',
  keywords,
})

export const contentTypes: ContentType[] = [
  type(
    'instagramPost',
    text('studio:contentTypes.instagramPost', 'Instagram post'),
    [1080, 1080],
    'instagram post',
    'instagram',
    'post',
    'innlegg',
  ),
  type(
    'story',
    text('studio:contentTypes.story', 'Story'),
    [1080, 1920],
    'instagram story',
    'story',
    'stories',
    'historie',
  ),
  type(
    'facebookPost',
    text('studio:contentTypes.facebookPost', 'Facebook post'),
    [1200, 630],
    'facebook post',
    'facebook',
  ),
  type(
    'linkedinPost',
    text('studio:contentTypes.linkedinPost', 'LinkedIn post'),
    [1200, 627],
    'linkedin post',
    'linkedin',
  ),
  type('banner', text('studio:contentTypes.banner', 'Banner'), [1200, 628], 'banner'),
  type('poster', text('studio:contentTypes.poster', 'Poster'), [297, 420, 'mm'], 'poster', 'plakat', 'oppslag'),
  type(
    'flyer',
    text('studio:contentTypes.flyer', 'Flyer'),
    [148, 210, 'mm'],
    'flyer',
    'leaflet',
    'flygeblad',
    'løpeseddel',
  ),
  type('menu', text('studio:contentTypes.menu', 'Menu'), [210, 297, 'mm'], 'menu', 'meny'),
  type(
    'businessCard',
    text('studio:contentTypes.businessCard', 'Business card'),
    [85, 55, 'mm'],
    'business card',
    'visiting card',
    'visittkort',
  ),
  type(
    'card',
    text('studio:contentTypes.card', 'Card'),
    [148, 105, 'mm'],
    'postcard',
    'greeting card',
    'birthday card',
    'christmas card',
    'thank-you card',
    'thank you card',
    'gift card',
    'voucher',
    'postkort',
    'gratulasjonskort',
    'julekort',
    'takkekort',
    'gavekort',
    'invitation',
    'invitasjon',
  ),
  type(
    'label',
    text('studio:contentTypes.label', 'Label'),
    [60, 90, 'mm'],
    'label',
    'price tag',
    'gift tag',
    'care tag',
    'etikett',
    'prislapp',
    'gavelapp',
    'vaskelapp',
  ),
]

const words = {
  shop: text('studio:compositions.cta.shop', 'Shop now'),
  join: text('studio:compositions.cta.join', 'Join us'),
  see: text('studio:compositions.cta.see', 'See more'),
  visit: text('studio:compositions.cta.visit', 'Visit us'),
  apply: text('studio:compositions.cta.apply', 'Apply now'),
}

export const purposes: Purpose[] = [
  {
    id: 'sale',
    name: text('studio:purposes.sale', 'A sale'),
    keywords: ['sale', 'discount', 'offer', '% off', 'salg', 'tilbud', 'rabatt'],
    headline: text('studio:purposes.saleHeadline', 'Sale'),
    cta: words.shop,
    badge: text('studio:compositions.offer', 'OFFER'),
    layouts: ['bold', 'split-right', 'announcement-banner'],
  },
  {
    id: 'event',
    name: text('studio:purposes.event', 'An event'),
    keywords: [
      'event',
      'invite',
      'invitation',
      'party',
      'workshop',
      'concert',
      'invitasjon',
      'arrangement',
      'kurs',
      'fest',
    ],
    headline: text('studio:purposes.eventHeadline', 'You are invited'),
    cta: words.join,
    layouts: ['event-poster', 'split-left', 'overlay'],
  },
  {
    id: 'launch',
    name: text('studio:purposes.launch', 'Something new'),
    keywords: ['launch', 'new product', 'new collection', 'lansering', 'nyhet', 'nytt produkt', 'ny kolleksjon'],
    headline: text('studio:purposes.launchHeadline', 'New with us'),
    cta: words.see,
    badge: text('studio:compositions.new', 'NEW'),
    layouts: ['product-showcase', 'photo-hero', 'announcement-banner'],
  },
  {
    id: 'opening',
    name: text('studio:purposes.opening', 'An opening'),
    keywords: ['opening', 'we open', 'åpning', 'vi åpner'],
    headline: text('studio:purposes.openingHeadline', 'We are opening'),
    cta: words.visit,
    layouts: ['announcement-banner', 'event-poster', 'split-left'],
  },
  {
    id: 'hiring',
    name: text('studio:purposes.hiring', 'Finding people'),
    keywords: ['hiring', 'job', 'vacancy', 'we are looking for', 'jobb', 'stilling', 'ansetter'],
    headline: text('studio:purposes.hiringHeadline', 'Join our team'),
    cta: words.apply,
    layouts: ['bold', 'split-left', 'minimal'],
  },
  {
    id: 'thanks',
    name: text('studio:purposes.thanks', 'A thank-you'),
    keywords: ['thank', 'takk'],
    headline: text('studio:purposes.thanksHeadline', 'Thank you'),
    layouts: ['minimal', 'quote-card', 'ai-composition'],
  },
  {
    id: 'voice',
    name: text('studio:purposes.voice', 'Words of a customer'),
    keywords: ['testimonial', 'review', 'quote', 'kundeomtale', 'anmeldelse', 'sitat'],
    headline: text('studio:purposes.voiceHeadline', 'What our customers say'),
    layouts: ['testimonial', 'quote-card', 'overlay'],
  },
  {
    id: 'figure',
    name: text('studio:purposes.figure', 'A figure'),
    keywords: ['milestone', 'statistic', 'results', 'milepæl', 'statistikk', 'resultat'],
    headline: text('studio:purposes.figureHeadline', 'Our year'),
    layouts: ['stat-highlight', 'minimal', 'bold'],
  },
]

export type PromptAnalysis = {
  contentType: ContentType | null
  purpose: Purpose | null
  keywords: string[]
  confidence: 'low' | 'medium' | 'high'
}

const shortest = 3

/** Which kind of design a sentence asks for and what it is for, by the words that it holds. */
export function analyzeDesignPrompt(prompt: string): PromptAnalysis {
  const said = prompt.toLowerCase().trim()
  const score = ({ keywords }: ContentType) =>
    keywords.reduce((sum, keyword) => sum + (said.includes(keyword) ? keyword.length : 0), 0)
  const best = contentTypes.reduce<{ contentType: ContentType | null; points: number }>(
    (leader, next) => (score(next) > leader.points ? { contentType: next, points: score(next) } : leader),
    { contentType: null, points: 0 },
  )
  const named = purposes
    .flatMap((purpose) => purpose.keywords.map((keyword) => ({ purpose, keyword })))
    .filter(({ keyword }) => said.includes(keyword))
    .reduce<{ purpose: Purpose | null; keyword: string }>(
      (leader, next) => (next.keyword.length > leader.keyword.length ? next : leader),
      { purpose: null, keyword: '' },
    )
  return {
    contentType: best.contentType,
    purpose: named.purpose,
    keywords: said.split(/\s+/).filter((word) => word.length >= shortest),
    confidence: best.points >= 8 && named.purpose ? 'high' : best.points >= 5 ? 'medium' : 'low',
  }
}
