/*
 * Declares the built-in templates as data and computes what can be derived from it. Each call of
 * template takes the facts and a row of shots, and turns the shots into clips and words, two lists
 * matched by index. A shot names both a search for stock and a drawn film imported here, so its
 * place has something to show when stock gives nothing. The order of the array is the order of the
 * templates, as the map at its end numbers them.
 */
import { type Text, text } from '~/packages/core/text'
import box from './films/box.webm?url'
import circles from './films/circles.webm?url'
import city from './films/city.webm?url'
import desk from './films/desk.webm?url'
import hills from './films/hills.webm?url'
import paper from './films/paper.webm?url'

/** A place for a film: what is looked for in stock, and what is seen without any. */
type ClipSlot = { pexelsQuery: string; fallbackSrc: string; duration: number; fallbackDuration: number }

export type BuiltInVideoTemplate = {
  name: Text
  description: Text
  category: TemplateCategoryName
  tags: string[]
  aspect_ratio: string
  resolution: { width: number; height: number }
  /**
   * In ms, summed from the clips so that it can't differ from them: three shots of 5 seconds give
   * 15,000.
   */
  duration: number
  /**
   * The template function leaves it out, so none of the entries below has one.
   */
  thumbnailUrl?: string
  /**
   * Place in the list, counted from 0 and set once all templates are built.
   */
  sort_order: number
  clips: ClipSlot[]
  /** Words for each clip, in the same order. */
  words: Text[]
}

/**
 * The keys are what a template holds in category, the values what is read. A label can change
 * freely, but a new key name has to be changed in the templates too. TemplateCategoryName is
 * derived from the keys, so a template with an unknown category doesn't compile.
 */
export const builtInCategories = {
  Product: text('videos:templateCategory.product', 'Product'),
  Social: text('videos:templateCategory.social', 'Social media'),
  Event: text('videos:templateCategory.event', 'Events'),
  Company: text('videos:templateCategory.company', 'Company'),
}
export type TemplateCategoryName = keyof typeof builtInCategories

/**
 * Shots are written with these short names; the values are the addresses the bundler gives to the
 * imported files.
 */
const films = { box, circles, city, desk, hills, paper }
/**
 * keepTemplatesForOffline fetches each of these, so a film added to the object above is loaded
 * there without a further step.
 */
export const drawnFilms = Object.values(films)
/** Over these words are dark. */
export const lightFilms = new Set([box, circles, desk])
/**
 * Taken as the length of each drawn film, in ms. buildTemplateFilm uses the shorter of shot and
 * medium, so a shot over 8 seconds would be cut short on a drawn film; the longest below lasts 6.
 */
const drawnLength = 8000

/**
 * The key becomes aspect_ratio and the size becomes resolution, so both follow from one choice and
 * can't disagree.
 */
const shapes = {
  '16:9': { width: 1920, height: 1080 },
  '9:16': { width: 1080, height: 1920 },
  '1:1': { width: 1080, height: 1080 },
}

/**
 * A tuple keeps a shot on one line. The seconds may be left out and are then 5.
 */
type Shot = [film: keyof typeof films, query: string, words: Text, seconds?: number]
type Facts = { name: Text; about: Text; category: TemplateCategoryName; tags: string[]; shape: keyof typeof shapes }

function template({ name, about, category, tags, shape }: Facts, ...shots: Shot[]): BuiltInVideoTemplate {
  // The words, third in the tuple, are skipped here and gathered below from the same shots, so
  // both lists have equal length and order. A shot that ends in 4 becomes 4000 ms, one without a
  // number 5000.
  const clips = shots.map(([film, pexelsQuery, , seconds = 5]) => ({
    pexelsQuery,
    fallbackSrc: films[film],
    duration: seconds * 1000,
    fallbackDuration: drawnLength,
  }))
  // For the customer template, shots of 5 and 3 seconds give a duration of 8000. The sort_order of
  // 0 holds only until the map after the array replaces it, since a single template can't know its
  // place.
  return {
    name,
    description: about,
    category,
    tags,
    aspect_ratio: shape,
    resolution: shapes[shape],
    duration: clips.reduce((sum, { duration }) => sum + duration, 0),
    sort_order: 0,
    clips,
    words: shots.map(([, , words]) => words),
  }
}

/**
 * An entry takes its number from where it stands: the first gets 0, the twelfth and last 11, and
 * one put in the middle moves those after it up by one. Each text has a key of its own beside the
 * English words, and buildTemplateFilm hands both to the translator.
 */
export const builtInVideoTemplates: BuiltInVideoTemplate[] = [
  template(
    {
      name: text('videos:builtIn.product', 'Product in 15 seconds'),
      about: text('videos:builtIn.productAbout', 'What it is, what it does, where to get it'),
      category: 'Product',
      tags: ['product', 'short'],
      shape: '16:9',
    },
    ['box', 'product on table', text('videos:builtIn.productFirst', 'Meet our new product')],
    ['desk', 'person using product', text('videos:builtIn.productSecond', 'Made for every day')],
    ['circles', 'packing a parcel', text('videos:builtIn.productThird', 'Order yours today')],
  ),
  template(
    {
      name: text('videos:builtIn.story', 'A day in three shots'),
      about: text('videos:builtIn.storyAbout', 'A story for phones'),
      category: 'Social',
      tags: ['story', 'phone'],
      shape: '9:16',
    },
    ['hills', 'morning landscape', text('videos:builtIn.storyFirst', 'Morning'), 4],
    ['desk', 'hands at work', text('videos:builtIn.storySecond', 'At work'), 4],
    ['city', 'city at night', text('videos:builtIn.storyThird', 'Good night'), 4],
  ),
  template(
    {
      name: text('videos:builtIn.offer', 'Offer of the week'),
      about: text('videos:builtIn.offerAbout', 'One product, one price, one last day'),
      category: 'Product',
      tags: ['offer', 'short'],
      shape: '1:1',
    },
    ['box', 'shop window', text('videos:builtIn.offerFirst', 'This week only'), 4],
    ['paper', 'shopping', text('videos:builtIn.offerSecond', '20% off until Sunday'), 4],
  ),
  template(
    {
      name: text('videos:builtIn.invitation', 'Invitation'),
      about: text('videos:builtIn.invitationAbout', 'Asks people to come, and says when'),
      category: 'Event',
      tags: ['event', 'invitation'],
      shape: '16:9',
    },
    ['paper', 'people celebrating', text('videos:builtIn.invitationFirst', 'You are invited')],
    ['city', 'evening event', text('videos:builtIn.invitationSecond', 'Friday at six')],
    ['hills', 'friends outside', text('videos:builtIn.invitationThird', 'See you there')],
  ),
  template(
    {
      name: text('videos:builtIn.lastDays', 'Only a few days left'),
      about: text('videos:builtIn.lastDaysAbout', 'A reminder for phones'),
      category: 'Event',
      tags: ['event', 'phone'],
      shape: '9:16',
    },
    ['city', 'clock', text('videos:builtIn.lastDaysFirst', 'Three days left'), 4],
    ['paper', 'crowd cheering', text('videos:builtIn.lastDaysSecond', 'Have you got your ticket?'), 4],
  ),
  template(
    {
      name: text('videos:builtIn.team', 'Meet the team'),
      about: text('videos:builtIn.teamAbout', 'Three people and what they do'),
      category: 'Company',
      tags: ['team', 'people'],
      shape: '16:9',
    },
    ['circles', 'team meeting', text('videos:builtIn.teamFirst', 'The people behind it')],
    ['desk', 'woman at desk', text('videos:builtIn.teamSecond', 'Name, what they do')],
    ['hills', 'colleagues laughing', text('videos:builtIn.teamThird', 'Come and say hello')],
  ),
  template(
    {
      name: text('videos:builtIn.hiring', 'We are hiring'),
      about: text('videos:builtIn.hiringAbout', 'An open position, for phones'),
      category: 'Company',
      tags: ['jobs', 'phone'],
      shape: '9:16',
    },
    ['desk', 'office work', text('videos:builtIn.hiringFirst', 'We are hiring'), 4],
    ['circles', 'handshake', text('videos:builtIn.hiringSecond', 'Apply by Friday'), 4],
  ),
  template(
    {
      name: text('videos:builtIn.tips', 'Three tips'),
      about: text('videos:builtIn.tipsAbout', 'Something useful in twelve seconds'),
      category: 'Social',
      tags: ['tips', 'phone'],
      shape: '9:16',
    },
    ['circles', 'idea', text('videos:builtIn.tipsFirst', '1. Begin early'), 4],
    ['desk', 'writing a list', text('videos:builtIn.tipsSecond', '2. Write it down'), 4],
    ['box', 'tidy desk', text('videos:builtIn.tipsThird', '3. Keep it simple'), 4],
  ),
  template(
    {
      name: text('videos:builtIn.customer', 'What a customer says'),
      about: text('videos:builtIn.customerAbout', 'A sentence and who said it'),
      category: 'Social',
      tags: ['customer', 'short'],
      shape: '1:1',
    },
    ['hills', 'happy customer', text('videos:builtIn.customerFirst', '“Better than I had hoped”')],
    ['circles', 'smiling person', text('videos:builtIn.customerSecond', 'A happy customer'), 3],
  ),
  template(
    {
      name: text('videos:builtIn.results', 'The quarter in numbers'),
      about: text('videos:builtIn.resultsAbout', 'Three figures for the whole company'),
      category: 'Company',
      tags: ['figures', 'company'],
      shape: '16:9',
    },
    ['desk', 'charts on a screen', text('videos:builtIn.resultsFirst', 'Our quarter')],
    ['city', 'business district', text('videos:builtIn.resultsSecond', '+12% new customers')],
    ['circles', 'applause', text('videos:builtIn.resultsThird', 'Thank you all')],
  ),
  template(
    {
      name: text('videos:builtIn.thanks', 'Thank you'),
      about: text('videos:builtIn.thanksAbout', 'A few seconds after an order or an evening'),
      category: 'Event',
      tags: ['thanks', 'short'],
      shape: '1:1',
    },
    ['paper', 'confetti', text('videos:builtIn.thanksFirst', 'Thank you!'), 6],
  ),
  template(
    {
      name: text('videos:builtIn.opening', 'Calm opening'),
      about: text('videos:builtIn.openingAbout', 'A title before any video'),
      category: 'Company',
      tags: ['intro', 'short'],
      shape: '16:9',
    },
    ['hills', 'calm landscape', text('videos:builtIn.openingFirst', 'The title of your video'), 6],
  ),
].map((one, sort_order) => ({ ...one, sort_order }))
