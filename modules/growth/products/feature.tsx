import { Package } from 'lucide-react'
import { productAddress } from '~/shared/products/product'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/products', screen: () => import('./ProductsScreen').then((file) => file.ProductsScreen) },
    { path: '/customers/products/:id', screen: () => import('./ProductScreen').then((file) => file.ProductScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 90,
      href: '/customers/products',
      icon: Package,
      label: text('nav:products', 'Products'),
      keywords: text('places:products', 'services prices price list catalogue articles'),
      appId: 'crm',
      permission: 'sales',
    },
  ],
  actions: [
    {
      label: text('nav:addProduct', 'Add product'),
      icon: Package,
      href: '/customers/products?new',
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
    },
  ],
  live: [{ table: 'products', lists: ['products', 'crm-activities'] }],
  records: [{ kind: 'product', label: text('nav:product', 'Product'), icon: Package, href: productAddress }],
  fields: {
    price: text('nav:fieldPrice', 'price'),
    sku: text('nav:fieldSku', 'number'),
    stock_quantity: text('nav:fieldStock', 'stock'),
    track_stock: text('nav:fieldStockCounted', 'whether stock is counted'),
  },
})
