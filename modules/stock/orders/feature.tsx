import { PackageOpen, ShoppingCart } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/erp/sales-orders', screen: () => import('./OrdersScreen').then((file) => file.SalesOrdersScreen) },
    { path: '/customers/orders', screen: () => import('./OrdersScreen').then((file) => file.SalesOrdersScreen) },
    {
      path: '/erp/sales-orders/new',
      screen: () => import('./OrderFormScreen').then((file) => file.SalesOrderFormScreen),
    },
    {
      path: '/customers/orders/new',
      screen: () => import('./OrderFormScreen').then((file) => file.SalesOrderFormScreen),
    },
    {
      path: '/customers/orders/:id',
      screen: () => import('./SalesOrderScreen').then((file) => file.SalesOrderScreen),
    },
    {
      path: '/customers/orders/:id/edit',
      screen: () => import('./OrderFormScreen').then((file) => file.SalesOrderFormScreen),
    },
    { path: '/erp/sales-orders/:id', screen: () => import('./SalesOrderScreen').then((file) => file.SalesOrderScreen) },
    {
      path: '/erp/sales-orders/:id/edit',
      screen: () => import('./OrderFormScreen').then((file) => file.SalesOrderFormScreen),
    },
    { path: '/erp/purchasing', screen: () => import('./OrdersScreen').then((file) => file.PurchaseOrdersScreen) },
    {
      path: '/erp/purchasing/new',
      screen: () => import('./OrderFormScreen').then((file) => file.PurchaseOrderFormScreen),
    },
    {
      path: '/erp/purchasing/:id',
      screen: () => import('./PurchaseOrderScreen').then((file) => file.PurchaseOrderScreen),
    },
    {
      path: '/erp/purchasing/:id/edit',
      screen: () => import('./OrderFormScreen').then((file) => file.PurchaseOrderFormScreen),
    },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 72,
      href: '/customers/orders',
      twin: ['/customers/orders', '/erp/sales-orders'],
      icon: PackageOpen,
      label: text('nav:orders', 'Orders'),
      keywords: text('places:orders', 'sales orders delivery shipping'),
      isForStock: true,
      appId: 'crm',
      permission: 'sales',
    },
    {
      section: 'operations',
      group: text('nav:stock', 'Stock'),
      order: 130,
      href: '/erp/sales-orders',
      twin: ['/erp/sales-orders', '/customers/orders'],
      icon: PackageOpen,
      label: text('nav:salesOrders', 'Sales Orders'),
      keywords: text('places:salesOrders', 'customer orders delivery shipping'),
      description: text('nav:salesOrdersHint', 'What customers ordered, and what was sent'),
      isForStock: true,
      appId: 'ops',
      permission: 'sales',
    },
    {
      section: 'operations',
      group: text('nav:stock', 'Stock'),
      order: 131,
      href: '/erp/purchasing',
      icon: ShoppingCart,
      label: text('nav:purchasing', 'Purchasing'),
      keywords: text('places:purchasing', 'purchase orders buy suppliers vendors receive goods'),
      description: text('nav:purchasingHint', 'What you ordered, and what has arrived'),
      isForStock: true,
      appId: 'ops',
      permission: 'sales',
    },
  ],
  areas: [{ href: '/erp', label: text('nav:stock', 'Stock'), appId: 'ops', permission: 'sales', isForStock: true }],
  parts: [
    {
      place: 'company panel',
      order: 40,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./CompanyAccount').then((file) => file.CompanyAccount),
    },
  ],
  live: [
    { table: 'erp_sales_orders', lists: ['sales-orders', 'erp-overview', 'crm-activities'] },
    { table: 'erp_purchase_orders', lists: ['purchase-orders', 'erp-overview', 'crm-activities'] },
  ],
  records: [
    {
      kind: 'sales_order',
      label: text('nav:salesOrder', 'Sales order'),
      icon: PackageOpen,
      href: (id) => `/erp/sales-orders/${id}`,
    },
    {
      kind: 'purchase_order',
      label: text('nav:purchaseOrder', 'Purchase order'),
      icon: ShoppingCart,
      href: (id) => `/erp/purchasing/${id}`,
    },
  ],
  timeline: {
    purchase_order: {
      icon: ShoppingCart,
      tone: 'neutral',
      sentence: text('crm:timeline.purchased', '<b>{{who}}</b> ordered from them: <b>{{subject}}</b>'),
    },
  },
  fields: {
    order_number: text('nav:fieldNumber', 'number'),
    po_number: text('nav:fieldNumber', 'number'),
    customer_name: text('erp:field.customer', 'customer'),
    supplier_name: text('erp:field.supplier', 'supplier'),
    expected_ship_date: text('erp:field.shipBy', 'shipping date'),
    expected_date: text('erp:field.expected', 'expected date'),
    order_date: text('erp:field.orderDate', 'order date'),
    payment_terms: text('erp:field.terms', 'payment terms'),
    shipping_address: text('erp:field.shipTo', 'delivery address'),
  },
})
