import { Boxes } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/erp', screen: () => import('./OverviewScreen').then((file) => file.OverviewScreen) },
    { path: '/erp/inventory', screen: () => import('./InventoryScreen').then((file) => file.InventoryScreen) },
    { path: '/erp/inventory/new', screen: () => import('./ItemFormScreen').then((file) => file.ItemFormScreen) },
    { path: '/erp/inventory/:id', screen: () => import('./ItemScreen').then((file) => file.ItemScreen) },
    { path: '/erp/inventory/:id/edit', screen: () => import('./ItemFormScreen').then((file) => file.ItemFormScreen) },
    { path: '/erp/planning', screen: () => import('./PlanningScreen').then((file) => file.PlanningScreen) },
    { path: '/erp/settings', screen: () => import('./StockSettingsScreen').then((file) => file.StockSettingsScreen) },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:stock', 'Stock'),
      order: 132,
      href: '/erp/inventory',
      activeExactPaths: ['/erp'],
      activePrefixes: ['/erp/production', '/erp/planning', '/erp/settings'],
      icon: Boxes,
      label: text('nav:inventory', 'Inventory'),
      keywords: text('places:inventory', 'stock warehouse production parts bill of materials'),
      description: text('nav:inventoryHint', 'What is in stock, being made or to be ordered'),
      isForStock: true,
      appId: 'ops',
      permission: 'sales',
    },
  ],
  live: [{ table: 'erp_inventory_items', lists: ['items', 'erp-overview', 'products'] }],
  records: [{ kind: 'item', label: text('nav:item', 'Item'), icon: Boxes, href: (id) => `/erp/inventory/${id}` }],
  fields: {
    reorder_point: text('erp:field.reorderPoint', 'reorder point'),
    sale_price: text('erp:field.salePrice', 'sales price'),
    standard_cost: text('erp:field.standardCost', 'standard cost'),
  },
})
