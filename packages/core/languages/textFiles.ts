import { texts } from './loadLanguage'
import type { TranslationBundle } from './translationBundles'

/** Their list is long. Pages for people outside fetch it with the first language that is not English, and the website has its own. */
texts.files = import.meta.glob<{ default: TranslationBundle }>([
  '../../../locales/*/*.ts',
  '!../../../locales/*/site.ts',
  '!../../../locales/*/accountMails.ts',
])
