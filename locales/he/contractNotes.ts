import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': 'מוצרים ושירותים',
  'i18n.additionalDetails': 'פרטים נוספים',
})
