/** The languages in which signs have names. Others read the English ones. */
const named = {
  bn: () => import('emojibase-data/bn/compact.json'),
  da: () => import('emojibase-data/da/compact.json'),
  de: () => import('emojibase-data/de/compact.json'),
  es: () => import('emojibase-data/es/compact.json'),
  'es-MX': () => import('emojibase-data/es-mx/compact.json'),
  fi: () => import('emojibase-data/fi/compact.json'),
  fr: () => import('emojibase-data/fr/compact.json'),
  hi: () => import('emojibase-data/hi/compact.json'),
  it: () => import('emojibase-data/it/compact.json'),
  ja: () => import('emojibase-data/ja/compact.json'),
  ko: () => import('emojibase-data/ko/compact.json'),
  ms: () => import('emojibase-data/ms/compact.json'),
  nl: () => import('emojibase-data/nl/compact.json'),
  no: () => import('emojibase-data/nb/compact.json'),
  pl: () => import('emojibase-data/pl/compact.json'),
  pt: () => import('emojibase-data/pt/compact.json'),
  ru: () => import('emojibase-data/ru/compact.json'),
  sv: () => import('emojibase-data/sv/compact.json'),
  th: () => import('emojibase-data/th/compact.json'),
  vi: () => import('emojibase-data/vi/compact.json'),
  zh: () => import('emojibase-data/zh/compact.json'),
}

const hasNames = (language: string): language is keyof typeof named => language in named

/** All signs with their names and the words by which they are found. */
export async function emojiNames(language: string) {
  const one = [language, language.slice(0, 2)].find(hasNames)
  const file = one ? await named[one]() : await import('emojibase-data/en/compact.json')
  return file.default
}
