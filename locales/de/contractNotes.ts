/*
 * German labels for two contract headings, products and services and additional details, passed
 * through nestTexts.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * The dot belongs to each quoted key. The Arabic texts use the same two keys, so a key added or
 * renamed here is needed there too.
 */
export default nestTexts({
  'i18n.productsAndServices': 'Produkte und Leistungen',
  'i18n.additionalDetails': 'Weitere Angaben',
})
