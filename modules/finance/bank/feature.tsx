import { Camera, Landmark } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/finance/bank', screen: () => import('./accounts/BankScreen').then((file) => file.BankScreen) },
    {
      path: '/finance/bank/reconcile',
      screen: () => import('./reconcile/ReconcileScreen').then((file) => file.ReconcileScreen),
    },
    { path: '/finance/bank/rules', screen: () => import('./reconcile/RulesScreen').then((file) => file.RulesScreen) },
    {
      path: '/finance/bank/:accountId',
      screen: () => import('./accounts/BankAccountScreen').then((file) => file.BankAccountScreen),
    },
    {
      path: '/finance/expenses',
      screen: () => import('./expenses/ExpensesScreen').then((file) => file.ExpensesScreen),
    },
    { path: '/finance/inbox', screen: () => import('./inbox/InboxScreen').then((file) => file.InboxScreen) },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 95,
      href: '/finance/bank',
      icon: Landmark,
      label: text('nav:bank', 'Bank'),
      keywords: text('places:bank', 'accounts statements transactions reconcile reconciliation'),
      description: text('nav:bankHint', 'Accounts, and what their lines belong to'),
      appId: 'finance',
      permission: 'finance',
      count: () => import('./OpenLineCount').then((file) => file.OpenLineCount),
    },
  ],
  create: [
    {
      order: 84,
      label: text('nav:expense', 'Expense'),
      action: text('nav:newExpense', 'New Expense'),
      icon: Camera,
      href: '/finance/expenses?expense=new',
      appId: 'finance',
      permission: 'finance',
      permissionLevel: 'contribute',
    },
  ],
  setup: [
    {
      id: 'import-xero',
      order: 44,
      title: text('common:home.checklist.steps.importXero.title', 'Connect Xero'),
      description: text(
        'common:home.checklist.steps.importXero.description',
        'Its bank accounts and their lines then appear here, too',
      ),
      href: '/finance/bank?new=xero',
      chosenIn: { section: 'customers_onboarding', list: 'enterpriseErpSystems', value: 'xero' },
      appId: 'finance',
      permission: 'finance',
      permissionLevel: 'contribute',
    },
  ],
  connections: [
    {
      service: 'xero',
      serves: text('nav:xeroServes', 'Bank accounts and their lines'),
      access: text('nav:xeroAccess', 'Your bank accounts and their lines, to match them here. Nothing changes there.'),
    },
    { service: 'wise', serves: text('nav:wiseServes', 'Accounts at Wise and their lines') },
  ],
  live: [
    { table: 'bank_accounts', lists: ['bank-accounts'] },
    { table: 'bank_transactions', lists: ['bank-transactions', 'bank-account-txn-stats', 'open-bank-lines'] },
    // What fits a line of the bank.
    { table: 'journal_entries', lists: ['open-bank-lines'] },
    { table: 'invoices', lists: ['open-bank-lines'] },
    { table: 'bills', lists: ['open-bank-lines'] },
    { table: 'bank_statement_imports', lists: ['bank-statement-imports'] },
    { table: 'reconciliation_rules', lists: ['reconciliation-rules'] },
    { table: 'expenses', lists: ['expenses'] },
    { table: 'finance_inbox_items', lists: ['finance-inbox'] },
  ],
})
