import offered from '~/locales/offered.json'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { translations } from '~/packages/core/translations'
import { firstQuiet } from '~/packages/db/firstQuiet'
import { languageKey } from '~/packages/db/spokenLanguage'
import { localText } from '~/packages/db/textStore'
import { formattingTag, languageOfTag, storedFormats } from './formats'
import { textFiles, type TextFile } from './textFiles'
import { nestTexts, registerTranslationBundle } from './translationBundles'

/** The languages besides English. */
export const availableLanguages = (): string[] => offered.application

/** Texts that are here, or on their way. Those that did not come are asked for again after a while. */
const asked = new Map<string, Promise<boolean>>()
const patience = 30_000

function register(language: string, namespace: string, texts: TextFile): void {
  if (namespace !== firstTexts) return registerTranslationBundle(language, namespace, nestTexts(texts))
  const ofSeveral = new Map<string, TextFile>()
  for (const [name, text] of Object.entries(texts)) {
    const [own = '', ...key] = name.split(':')
    ofSeveral.set(own, { ...ofSeveral.get(own), [key.join(':')]: text })
  }
  for (const [own, some] of ofSeveral) registerTranslationBundle(language, own, nestTexts(some))
}

/** Whether the texts of a screen have come. English stands at the calls. */
function fetchNamespace(language: string, namespace: string): Promise<boolean> {
  if (language === 'en') return Promise.resolve(true)
  const name = `${language}/${namespace}`
  const known = asked.get(name)
  if (known) return known
  const arrival = textFiles.read(language, namespace).then(
    (texts) => {
      register(language, namespace, texts)
      return true
    },
    () => {
      setTimeout(() => asked.get(name) === arrival && asked.delete(name), patience)
      // The screen may stay open: it speaks the language as soon as there is a connection.
      const askAgain = () => {
        if ((asked.get(name) ?? arrival) !== arrival) return
        asked.delete(name)
        void fetchNamespace(language, namespace)
      }
      addEventListener('online', askAgain, { once: true })
      return false
    },
  )
  asked.set(name, arrival)
  arriving.set(
    namespace,
    atMost(arrival).then(() => arriving.delete(namespace)),
  )
  return arrival
}

/** Resolves once the texts are here in which somebody is written to, or can't be had: false, and what is written is English. */
export const textsHere = (language: string, namespace: string): Promise<boolean> => fetchNamespace(language, namespace)

/** What is still worth waiting for. */
const arriving = new Map<string, Promise<unknown>>()

/** The switch to a language whose first texts are on their way. */
let switching: Promise<unknown> | undefined

/** In milliseconds: a page waits for its texts, and shows its shape meanwhile, but no stalled connection keeps it away. */
const longest = 6000
export const atMost = (arrival: Promise<unknown>): Promise<unknown> =>
  Promise.race([arrival, new Promise((resolve) => setTimeout(resolve, longest))])

/** Resolves once a screen has its texts; nothing where they are here, or in English. */
export const textsArriving = (namespace: string): Promise<unknown> | undefined =>
  switching
    ? atMost(switching).then(() => {
        translations.onMissing?.(namespace, languageOfTag(translations.language))
        return arriving.get(namespace)
      })
    : arriving.get(namespace)

/** What the frame and Home show, of all namespaces: `tools/translatedTexts.ts` knows it. */
const firstTexts = 'home'
/** What pages show before somebody has signed in, also for a moment in a corner. */
const doorTexts = ['common', 'nav', 'login', 'signup', 'errors']
const firstNamespaces = () => (hasLikelySession() ? [firstTexts] : doorTexts)
/** What screens have shown since. */
const inUse = new Set<string>()
let wanted = ''

/** The language of the page, also while it is still on its way: what is stored takes this one. */
export const languageToBe = (): string => wanted || languageOfTag(translations.language)

/**
 * Switches to a language, once the texts of everything on screen are here. Other screens bring theirs along. False: they did
 * not come, and the page stays as it is.
 */
export async function loadLanguage(language: string, first = firstNamespaces()): Promise<boolean> {
  const before = wanted
  wanted = language
  first.forEach((namespace) => inUse.add(namespace))
  translations.onMissing = (namespace, inView) => {
    inUse.add(namespace)
    void fetchNamespace(inView, namespace)
  }
  translations.arriving = () => [...arriving].find(([namespace]) => inUse.has(namespace))?.[1]
  const arrival = Promise.all([...inUse].map((namespace) => fetchNamespace(language, namespace)))
  switching = arrival
  const came = await arrival
  if (switching === arrival) switching = undefined
  // Somebody who chose again meanwhile gets the later choice.
  if (wanted !== language) return true
  if (came.includes(false)) {
    wanted = before || language
    return false
  }
  localText.set(languageKey, language)
  translations.changeLanguage(formattingTag(language, storedFormats()))
  return true
}

/**
 * The texts of a page are on their way with it, so that it opens in the language of the reader. Those of its tabs, dialogs and cards
 * follow as soon as the first page is quiet.
 */
export async function textsOfPage(path: string): Promise<void> {
  // The first page is on its way together with its language.
  const language = languageToBe()
  if (language === 'en') return
  const load = async (table: 'pages' | 'parts') => {
    const namespaces = (await textFiles.read(language, table))[path]
    await Promise.all((namespaces ? namespaces.split(' ') : []).map((namespace) => fetchNamespace(language, namespace)))
  }
  await atMost(load('pages').catch(() => undefined))
  void firstQuiet()
    .then(() => load('parts'))
    .catch(() => undefined)
}

/** Fetches the texts of all screens in the language in use, for work without a connection. */
export async function fetchAllTexts(): Promise<void> {
  const language = languageOfTag(translations.language)
  if (language === 'en') return
  const all = Object.keys(await textFiles.read(language, 'all'))
  await Promise.all(all.map((namespace) => fetchNamespace(language, namespace)))
}
