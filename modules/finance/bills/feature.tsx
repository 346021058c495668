import { Receipt } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/finance/bills', screen: () => import('./BillsScreen').then((file) => file.BillsScreen) },
    { path: '/finance/bills/new', screen: () => import('./BillFormScreen').then((file) => file.BillFormScreen) },
    { path: '/finance/bills/:id', screen: () => import('./BillScreen').then((file) => file.BillScreen) },
    { path: '/finance/bills/:id/edit', screen: () => import('./BillFormScreen').then((file) => file.BillFormScreen) },
    {
      path: '/finance/payment-runs',
      screen: () => import('./runs/PaymentRunsScreen').then((file) => file.PaymentRunsScreen),
    },
    {
      path: '/finance/payment-runs/new',
      screen: () => import('./runs/PaymentRunBuilder').then((file) => file.PaymentRunBuilder),
    },
    {
      path: '/finance/payment-runs/:id',
      screen: () => import('./runs/PaymentRunScreen').then((file) => file.PaymentRunScreen),
    },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 92,
      href: '/finance/bills',
      activePrefixes: ['/finance/payment-runs', '/finance/suppliers', '/finance/inbox', '/finance/expenses'],
      icon: Receipt,
      label: text('nav:bills', 'Bills'),
      keywords: text('places:bills', 'expenses expense receipts suppliers vendor invoices pay accounts payable'),
      description: text('nav:billsHint', 'What you owe to suppliers, and by when'),
      appId: 'finance',
      permission: 'finance',
    },
  ],
  create: [
    {
      order: 82,
      label: text('nav:bill', 'Bill'),
      action: text('nav:newBill', 'New Bill'),
      icon: Receipt,
      href: '/finance/bills/new',
      appId: 'finance',
      permission: 'finance',
      permissionLevel: 'contribute',
    },
  ],
  live: [
    { table: 'bills', lists: ['bills', 'bill-sums', 'payment-runs', 'supplier-spend', 'crm-activities'] },
    { table: 'payment_runs', lists: ['payment-runs'] },
  ],
  records: [{ kind: 'bill', label: text('nav:bill', 'Bill'), icon: Receipt, href: (id) => `/finance/bills/${id}` }],
  timeline: {
    bill: {
      icon: Receipt,
      tone: 'neutral',
      sentence: text('crm:timeline.billed', 'They sent us the bill <b>{{subject}}</b>'),
    },
  },
  fields: {
    bill_number: text('nav:fieldNumber', 'number'),
    supplier_id: text('bills:field.supplier', 'supplier'),
    reference: text('bills:field.reference', 'reference'),
    document_name: text('bills:field.document', 'document'),
  },
})
