import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': '製品とサービス',
  'i18n.additionalDetails': '追加の詳細',
})
