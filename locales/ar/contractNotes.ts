/*
 * Arabic labels for two contract headings, products and services and additional details, passed
 * through nestTexts.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * Each key is one quoted string with a dot in it. The German texts use the same two keys, so a
 * renamed key has to change in both.
 */
export default nestTexts({
  'i18n.productsAndServices': 'المنتجات والخدمات',
  'i18n.additionalDetails': 'تفاصيل إضافية',
})
