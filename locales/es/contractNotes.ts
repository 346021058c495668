/*
 * Spanish labels for products and services and for additional details, keyed by dotted names.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': 'Productos y servicios',
  'i18n.additionalDetails': 'Detalles adicionales',
})
