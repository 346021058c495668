import { BellRing, FileText, ReceiptText, TicketMinus } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/invoices', screen: () => import('./InvoicesScreen').then((file) => file.InvoicesScreen) },
    {
      path: '/customers/invoices/new',
      screen: () => import('./editor/EditorScreen').then((file) => file.InvoiceEditorScreen),
    },
    { path: '/customers/invoices/:id', screen: () => import('./InvoiceScreen').then((file) => file.InvoiceScreen) },
    {
      path: '/customers/invoices/:id/edit',
      screen: () => import('./editor/EditorScreen').then((file) => file.InvoiceEditorScreen),
    },
    { path: '/customers/quotes', screen: () => import('./quotes/QuotesScreen').then((file) => file.QuotesScreen) },
    {
      path: '/customers/quotes/new',
      screen: () => import('./editor/EditorScreen').then((file) => file.QuoteEditorScreen),
    },
    { path: '/customers/quotes/:id', screen: () => import('./quotes/QuoteScreen').then((file) => file.QuoteScreen) },
    {
      path: '/customers/quotes/:id/edit',
      screen: () => import('./editor/EditorScreen').then((file) => file.QuoteEditorScreen),
    },
    { path: '/ops/finance/invoices', screen: () => import('./InvoicesScreen').then((file) => file.InvoicesScreen) },
    {
      path: '/ops/finance/invoices/new',
      screen: () => import('./editor/EditorScreen').then((file) => file.InvoiceEditorScreen),
    },
    { path: '/ops/finance/invoices/:id', screen: () => import('./InvoiceScreen').then((file) => file.InvoiceScreen) },
    {
      path: '/ops/finance/invoices/:id/edit',
      screen: () => import('./editor/EditorScreen').then((file) => file.InvoiceEditorScreen),
    },
    { path: '/ops/finance/quotes', screen: () => import('./quotes/QuotesScreen').then((file) => file.QuotesScreen) },
    {
      path: '/ops/finance/quotes/new',
      screen: () => import('./editor/EditorScreen').then((file) => file.QuoteEditorScreen),
    },
    { path: '/ops/finance/quotes/:id', screen: () => import('./quotes/QuoteScreen').then((file) => file.QuoteScreen) },
    {
      path: '/ops/finance/quotes/:id/edit',
      screen: () => import('./editor/EditorScreen').then((file) => file.QuoteEditorScreen),
    },
    {
      path: '/ops/finance/recurring',
      screen: () => import('./recurring/RecurringScreen').then((file) => file.RecurringScreen),
    },
    {
      path: '/ops/finance/credit-notes',
      screen: () => import('./credits/CreditNotesScreen').then((file) => file.CreditNotesScreen),
    },
    {
      path: '/ops/finance/credit-notes/:id',
      screen: () => import('./credits/CreditNoteScreen').then((file) => file.CreditNoteScreen),
    },
    {
      path: '/ops/finance/revenue',
      screen: () => import('./revenue/RevenueScreen').then((file) => file.RevenueScreen),
    },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 70,
      href: '/customers/invoices',
      isBasic: true,
      activePrefixes: ['/customers/quotes'],
      twin: ['/customers', '/ops/finance'],
      icon: ReceiptText,
      label: text('nav:invoices', 'Invoices'),
      keywords: text('places:invoices', 'bill customers quotes payments reminders overdue owed credit notes recurring'),
      appId: 'crm',
      permission: 'sales',
      count: () => import('./OverdueCount').then((file) => file.OverdueCount),
    },
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 90,
      href: '/ops/finance/invoices',
      isBasic: true,
      activePrefixes: [
        '/ops/finance/quotes',
        '/ops/finance/recurring',
        '/ops/finance/credit-notes',
        '/ops/finance/revenue',
      ],
      twin: ['/ops/finance', '/customers'],
      icon: ReceiptText,
      label: text('nav:invoicesAndQuotes', 'Invoices and Quotes'),
      keywords: text(
        'places:invoicesAndQuotes',
        'bill customers payments reminders overdue owed credit notes recurring revenue',
      ),
      description: text('nav:invoicesHint', 'What customers owe, and what they have paid'),
      appId: 'finance',
      permission: 'finance',
    },
  ],
  actions: [
    {
      label: text('nav:remindCustomers', 'Send reminders for late invoices'),
      icon: BellRing,
      href: '/customers/invoices?state=overdue',
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
    },
  ],
  create: [
    {
      order: 80,
      label: text('nav:invoice', 'Invoice'),
      action: text('nav:newInvoice', 'New Invoice'),
      icon: ReceiptText,
      href: '/customers/invoices/new',
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
    },
  ],
  setup: [
    {
      id: 'invoice',
      order: 55,
      title: text('common:home.checklist.steps.invoice.title', 'Send your first invoice'),
      description: text(
        'common:home.checklist.steps.invoice.description',
        'Your customer gets it by email, and you see when it is paid',
      ),
      href: '/ops/finance/invoices/new',
      permission: 'sales',
      permissionLevel: 'contribute',
    },
  ],
  parts: [
    {
      place: 'customers overview',
      order: 50,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./InvoicesWidget').then((file) => file.InvoicesWidget),
      card: { kind: 'invoices', title: text('sales:invoices.owed', 'Owed by customers'), sizes: ['small'] },
    },
    {
      place: 'company panel',
      order: 30,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./RecordInvoices').then((file) => file.CompanyInvoices),
    },
    {
      place: 'deal panel',
      order: 69,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./quotes/DealQuotes').then((file) => file.DealQuotes),
    },
    {
      place: 'deal panel',
      order: 70,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./RecordInvoices').then((file) => file.DealInvoices),
    },
    {
      place: 'proposal panel',
      order: 20,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./offers/OfferOutcome').then((file) => file.OfferOutcome),
    },
    {
      place: 'proposal actions',
      order: 10,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./offers/OfferActions').then((file) => file.OfferActions),
    },
    {
      place: 'credit panel',
      order: 10,
      part: () => import('./credits/GoodsOfCredit').then((file) => file.GoodsOfCredit),
    },
    {
      place: 'invoice panel',
      order: 10,
      part: () => import('./credits/InvoiceCredits').then((file) => file.InvoiceCredits),
    },
    {
      place: 'invoice panel',
      order: 20,
      permission: 'finance',
      permissionLevel: 'contribute',
      part: () => import('./commissions/InvoiceCommissions').then((file) => file.InvoiceCommissions),
    },
    {
      place: 'invoice panel',
      order: 80,
      part: () => import('./InvoiceVersions').then((file) => file.InvoiceVersions),
    },
    {
      place: 'invoice panel',
      order: 90,
      part: () => import('./InvoiceHistory').then((file) => file.InvoiceHistory),
    },
    {
      place: 'listener',
      order: 60,
      permission: 'sales',
      permissionLevel: 'contribute',
      part: () => import('./FinanceAutoInvoiceListener').then((file) => file.FinanceAutoInvoiceListener),
    },
  ],
  live: [
    { table: 'invoices', lists: ['invoices', 'invoices-totals', 'home-facts', 'sales-orders', 'crm-activities'] },
    // Whether an offer can be billed, and what was ordered of it.
    { table: 'hub_proposals', lists: ['invoices'] },
    { table: 'erp_sales_orders', lists: ['invoices'] },
    { table: 'invoice_events', lists: ['crm-activities'] },
    { table: 'quotes', lists: ['quotes', 'quotes-totals', 'invoices', 'crm-activities'] },
    { table: 'credit_notes', lists: ['credit-notes'] },
    { table: 'recurring_invoices', lists: ['recurring-invoices'] },
  ],
  records: [
    {
      kind: 'invoice',
      label: text('nav:invoice', 'Invoice'),
      icon: ReceiptText,
      href: (id) => `/customers/invoices/${id}`,
    },
    { kind: 'quote', label: text('nav:quote', 'Quote'), icon: FileText, href: (id) => `/customers/quotes/${id}` },
    {
      kind: 'credit',
      label: text('nav:creditNote', 'Credit note'),
      icon: TicketMinus,
      href: (id) => `/ops/finance/credit-notes/${id}`,
    },
  ],
  fields: {
    invoice_number: text('nav:fieldNumber', 'number'),
    due_date: text('nav:fieldDue', 'due date'),
    issue_date: text('nav:fieldIssued', 'issue date'),
    discount_rate: text('nav:fieldDiscount', 'discount'),
    tax_rate: text('nav:fieldTax', 'tax'),
    credit_amount: text('nav:fieldCredit', 'credited amount'),
    terms: text('nav:fieldTerms', 'terms'),
    total: text('nav:fieldTotal', 'total'),
  },
  timeline: {
    invoice_sent: {
      icon: ReceiptText,
      tone: 'blue',
      sentence: text('crm:timeline.invoiceSent', '<b>{{who}}</b> sent the invoice <b>{{subject}}</b>'),
    },
    invoice_opened: {
      icon: ReceiptText,
      tone: 'teal',
      sentence: text('crm:timeline.invoiceOpened', 'The customer opened the invoice <b>{{subject}}</b>'),
    },
    invoice_reminded: {
      icon: ReceiptText,
      tone: 'orange',
      sentence: text(
        'crm:timeline.invoiceReminded',
        '<b>{{who}}</b> sent a reminder for the invoice <b>{{subject}}</b>',
      ),
    },
    invoice_corrected: {
      icon: ReceiptText,
      tone: 'blue',
      sentence: text('crm:timeline.invoiceCorrected', '<b>{{who}}</b> sent the corrected invoice <b>{{subject}}</b>'),
    },
    quote_sent: {
      icon: FileText,
      tone: 'blue',
      sentence: text('crm:timeline.quoteSent', 'The quote <b>{{subject}}</b> was handed over'),
    },
    quote_accepted: {
      icon: FileText,
      tone: 'green',
      sentence: text('crm:timeline.quoteAccepted', 'The customer accepted the quote <b>{{subject}}</b>'),
    },
    quote_declined: {
      icon: FileText,
      tone: 'red',
      sentence: text('crm:timeline.quoteDeclined', 'The customer declined the quote <b>{{subject}}</b>'),
    },
    credit_note: {
      icon: TicketMinus,
      tone: 'purple',
      sentence: text('crm:timeline.credited', '<b>{{who}}</b> wrote the credit note <b>{{subject}}</b>'),
    },
    invoice_credited: {
      icon: TicketMinus,
      tone: 'purple',
      sentence: text('crm:timeline.invoiceCredited', '<b>{{who}}</b> credited the invoice <b>{{subject}}</b>'),
    },
  },
  log: {
    invoice_sent: text('crm:team.invoiceSent', 'Invoice sent'),
    invoice_paid: text('crm:team.invoicePaid', 'Invoice paid'),
  },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
