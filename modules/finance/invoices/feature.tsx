import { ReceiptText } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/customers/invoices'

export default feature({
  routes: [
    { path: href, screen: () => import('./InvoicesScreen').then((file) => file.InvoicesScreen) },
    { path: `${href}/:id`, screen: () => import('./InvoiceScreen').then((file) => file.InvoiceScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 70,
      href,
      icon: ReceiptText,
      label: text('nav:invoices', 'Invoices'),
      appId: 'crm',
      permission: 'sales',
      count: () => import('./OverdueCount').then((file) => file.OverdueCount),
    },
  ],
  create: [
    {
      order: 80,
      label: text('nav:invoice', 'Invoice'),
      action: text('nav:newInvoice', 'New Invoice'),
      icon: ReceiptText,
      href: `${href}?new`,
      dialog: () => import('./InvoiceForm').then((file) => file.InvoiceForm),
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
    },
  ],
  parts: [
    {
      place: 'company panel',
      order: 30,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./CompanyInvoices').then((file) => file.CompanyInvoices),
    },
  ],
  live: [{ table: 'invoices', lists: ['invoices', 'invoices-totals', 'home-facts'] }],
  records: [
    { kind: 'invoice', label: text('nav:invoice', 'Invoice'), icon: ReceiptText, href: (id) => `${href}/${id}` },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
