import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': 'Produkter og tjenester',
  'i18n.additionalDetails': 'Flere opplysninger',
})
