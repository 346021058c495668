import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/brand/portals/sales/:id', screen: () => import('./editor/ShopEditor').then((file) => file.ShopEditor) },
    {
      path: '/customers/sales/portals/shop/:id',
      screen: () => import('./editor/ShopEditor').then((file) => file.ShopEditor),
    },
  ],
  live: [
    { table: 'sales_portals', lists: ['sales-portals', 'sales-portal'] },
    { table: 'sales_portal_products', lists: ['sales-portal-products'] },
    { table: 'sales_portal_categories', lists: ['sales-portal-categories'] },
    { table: 'sales_portal_template_products', lists: ['sales-portal-templates'] },
    { table: 'sales_portal_documents', lists: ['sales-portal-documents'] },
    { table: 'print_orders', lists: ['print-orders'] },
    { table: 'erp_sales_orders', lists: ['sales-portal-statistics'] },
  ],
})
