import { translations } from '~/packages/core/translations'
import { localText } from '~/packages/db/textStore'
import { formattingTag, languageOfTag, storedFormats } from './formats'
import { registerTranslationBundle, type TranslationBundle } from './translationBundles'

type BundleFiles = Record<string, () => Promise<{ default: TranslationBundle }>>

/** `locales/<language>/<namespace>.ts`, each fetched when a screen first needs it. English stands at the calls. `textFiles.ts` names them. */
export const texts: { files: BundleFiles } = { files: {} }

const common = import.meta.glob('../../../locales/*/common.ts')
/** The languages besides English. */
export const availableLanguages = (): string[] =>
  Object.keys(common).map((file) => /(?<![^/])([^/]+)\/common\.ts$/.exec(file)?.[1] ?? '')

const fetched = new Set<string>()
const known = new WeakMap<BundleFiles, Map<string, string>>()

/** Where the texts lie that are still to be fetched. Every screen asks whenever it is drawn. */
function missingFile(language: string, namespace: string, files: BundleFiles): string | undefined {
  const paths =
    known.get(files) ?? new Map(Object.keys(files).map((path) => [path.split('/').slice(-2).join('/'), path]))
  known.set(files, paths)
  const path = paths.get(`${language}/${namespace}.ts`)
  return path && !fetched.has(path) ? path : undefined
}

const arriving = new Map<string, Promise<void>>()

/** Resolves once a screen has its texts; nothing where they are here, or in English. */
export const textsArriving = (namespace: string): Promise<void> | undefined => arriving.get(namespace)

async function fetchBundles(language: string, namespaces: Iterable<string>, files: BundleFiles): Promise<void> {
  const fetchOne = async (namespace: string, path: string) => {
    fetched.add(path)
    try {
      registerTranslationBundle(language, namespace, (await files[path]!()).default)
    } catch {
      // The screen stays English, until it is opened again.
      fetched.delete(path)
    }
    arriving.delete(namespace)
  }
  const arrivals = [...namespaces].flatMap((namespace) => {
    const path = missingFile(language, namespace, files)
    if (!path) return []
    const arrival = fetchOne(namespace, path)
    arriving.set(namespace, arrival)
    return [arrival]
  })
  await Promise.all(arrivals)
}

/** What the first pages show, whichever it is. */
const firstNamespaces = ['common', 'nav', 'login']
/** What screens have shown since. */
const inUse = new Set<string>()
let chosen = ''

/** Other products on this host read it too. */
export const languageKey = 'hub-language'

/** Switches to a language, once the texts of everything on screen are here. Other screens bring theirs along. */
export async function loadLanguage(language: string, files = texts.files, first = firstNamespaces): Promise<void> {
  chosen = language
  // Whoever leaves the page before the texts are here finds the next one in their language.
  localText.set(languageKey, language)
  first.forEach((namespace) => inUse.add(namespace))
  translations.onUse = (namespace) => {
    inUse.add(namespace)
    const inView = languageOfTag(translations.language)
    if (missingFile(inView, namespace, files)) void fetchBundles(inView, [namespace], files)
  }
  await fetchBundles(language, inUse, files)
  // Somebody who chose again meanwhile gets the later choice.
  if (chosen === language) translations.changeLanguage(formattingTag(language, storedFormats()))
}

/** Fetches the texts of all screens in the language in use, for work without a connection. */
export async function fetchAllTexts(files = texts.files): Promise<void> {
  const namespaces = Object.keys(files).flatMap((file) => /(?<![^/])([^/]+)\.ts$/.exec(file)?.[1] ?? [])
  await fetchBundles(languageOfTag(translations.language), new Set(namespaces), files)
}
