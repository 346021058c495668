import { plainWords } from './requestWords'

/** Words that say the same on templates, in the languages in which people ask. */
const sameWords = [
  ['poster', 'posters', 'plakat', 'plakater', 'oppslag'],
  ['post', 'posts', 'innlegg', 'social post'],
  ['story', 'stories', 'historie', 'historier'],
  ['menu', 'menus', 'meny', 'menyer'],
  ['card', 'cards', 'kort'],
  ['label', 'labels', 'etikett', 'etiketter'],
  ['flyer', 'flyers', 'leaflet', 'løpeseddel', 'flygeblad'],
  ['sale', 'sales', 'offer', 'offers', 'salg', 'tilbud'],
  ['opening', 'openings', 'open', 'åpning', 'åpninger', 'åpent'],
  ['event', 'events', 'arrangement', 'arrangementer'],
  ['fair', 'market', 'messe', 'messen', 'marked'],
  ['course', 'courses', 'workshop', 'kurs'],
  ['thank', 'thanks', 'takk'],
  ['invitation', 'invitations', 'invite', 'invitasjon'],
  ['new', 'ny', 'nytt', 'nye', 'nyhet'],
  ['product', 'products', 'produkt', 'produkter'],
  ['shop', 'store', 'butikk', 'butikken'],
  ['job', 'jobs', 'hiring', 'jobb', 'stilling'],
  ['tag', 'tags', 'lapp'],
  ['badge', 'badges', 'navneskilt'],
  ['presentation', 'presentations', 'slides', 'slide', 'deck', 'presentasjon', 'presentasjoner', 'lysbilder'],
  ['spring', 'vår'],
  ['summer', 'sommer'],
  ['autumn', 'fall', 'høst'],
  ['winter', 'vinter'],
  ['christmas', 'jul'],
]
const sayingSame = new Map(sameWords.flatMap((group) => group.map((word) => [word, group] as const)))

/** Say nothing about a template. */
const fillers = new Set(
  'a an and are at by can do for from have i in is it like make me my need of on or our please some that the this to us want we will with you your av de den det du en er et for fra har i jeg kan lag med meg min mitt noe og oss på som til trenger var vi vil vår vårt'.split(
    ' ',
  ),
)

/**
 * What a template may hold of a wish, as `browse_templates` reads it: each word with those that say the same, and a space after
 * whole ones. The last word may still be on its way.
 */
export function wordsToFind(wish: string): string[] {
  const all = plainWords(wish).split(' ').filter(Boolean)
  const telling = all.filter((word) => !fillers.has(word))
  const words = telling.length > 0 ? telling : all
  const isDone = /\s$/.test(wish)
  return [...new Set(words)].map((word, index) => {
    const known = sayingSame.get(word)?.map((one) => `${one} `) ?? []
    const isTyped = index === words.length - 1 && !isDone
    return known.length === 0 || isTyped ? [word, ...known].join('|') : known.join('|')
  })
}
