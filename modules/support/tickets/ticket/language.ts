const scripts: [code: string, sign: RegExp][] = [
  ['AR', /[\u0600-\u06FF\u0750-\u077F]/],
  // Japanese is written with Chinese signs, too.
  ['JA', /[\u3040-\u30FF]/],
  ['ZH', /[\u4E00-\u9FFF]/],
  ['KO', /[\uAC00-\uD7AF]/],
  ['RU', /[\u0400-\u04FF]/],
  ['HE', /[\u0590-\u05FF]/],
  ['HI', /[\u0900-\u097F]/],
  ['TH', /[\u0E00-\u0E7F]/],
  ['EL', /[\u0370-\u03FF]/],
]

/** Small words that give a language away, from the one that is asked first. */
const words: [code: string, words: string, signs?: RegExp][] = [
  ['ES', 'el la los las una para reportar solicita función problema gracias hola por_favor', /[ñ¿¡]/i],
  ['FR', "le les une pour merci bonjour s'il_vous_plaît signaler fonctionnalité"],
  ['DE', 'der die das und für bitte hallo fehler funktion'],
  ['PT', 'o os um uma para relatar solicitar função problema olá obrigado'],
]
const patterns = words.map(([code, list, signs]) => {
  const any = list.split(' ').map((word) => word.replaceAll('_', ' '))
  return [code, new RegExp(`(?<!\\w)(${any.join('|')})(?!\\w)`, 'i'), signs] as const
})

/** Letters of languages that share small words with those above, such as the "o" of Polish and the "der" of Norwegian. */
const othersLetters = /[ąćęłńśźżčďěřšťůžőűășțæøå]/i

/** Guesses the language of a text by its beginning; null where nothing tells. */
export function detectLanguageCode(text: string): string | null {
  const start = text.slice(0, 200)
  const script = scripts.find(([, sign]) => sign.test(start))
  if (script) return script[0]
  if (othersLetters.test(start)) return null
  return patterns.find(([, list, signs]) => list.test(start) || signs?.test(start))?.[0] ?? null
}

/** Whether a text has the small words without which nobody writes English. */
export const isEnglish = (text: string): boolean =>
  (text
    .slice(0, 400)
    .match(/\b(the|and|you|your|is|are|was|have|has|not|with|for|this|that|our|please|thanks|hello)\b/gi)?.length ??
    0) > 1
