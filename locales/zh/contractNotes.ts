import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'i18n.productsAndServices': '产品与服务',
  'i18n.additionalDetails': '其他详情',
})
