import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': 'Produtos e serviços',
  'i18n.additionalDetails': 'Detalhes adicionais',
})
