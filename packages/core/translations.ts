import i18next from 'i18next'
import { initReactI18next } from 'react-i18next'

/** English stands at the calls; other languages arrive as bundles. */
export const translations = i18next.createInstance()

void translations.use(initReactI18next).init({
  lng: 'en',
  fallbackLng: 'en',
  resources: {},
  defaultNS: 'common',
  interpolation: { escapeValue: false },
  react: { bindI18nStore: 'added' },
})

/** Some texts bring the form for several under its older name. */
const withNewForms = (part: unknown) =>
  part && typeof part === 'object' && 'defaultValue_plural' in part
    ? { defaultValue_other: part.defaultValue_plural, ...part }
    : part

const translate = translations.t
Object.assign(translations, {
  t: (...parts: unknown[]): unknown => Reflect.apply(translate, translations, parts.map(withNewForms)),
})
