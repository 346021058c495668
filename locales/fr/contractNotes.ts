/*
 * French labels for products and services and for additional details, keyed by dotted names.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': 'Produits et services',
  'i18n.additionalDetails': 'Informations complémentaires',
})
