import { readFileSync } from 'node:fs'
import { nestTexts, type TranslationBundle } from '~/packages/core/languages/translationBundles'

/** The texts of a language as the build writes them, for tests. */
export const builtTexts = (language: string, namespace: string): TranslationBundle =>
  nestTexts(JSON.parse(readFileSync(`.build/backend/texts/${language}/${namespace}.json`, 'utf8')))
