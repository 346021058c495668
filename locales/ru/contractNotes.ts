import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': 'Товары и услуги',
  'i18n.additionalDetails': 'Дополнительные сведения',
})
