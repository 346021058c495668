import { BookOpen } from 'lucide-react'
import { ledgerQueries } from '~/modules/finance/services/postings'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/finance/ledger', screen: () => import('./JournalScreen').then((file) => file.JournalScreen) },
    { path: '/finance/ledger/accounts', screen: () => import('./AccountsScreen').then((file) => file.AccountsScreen) },
    { path: '/finance/ledger/:entryId', screen: () => import('./EntryScreen').then((file) => file.EntryScreen) },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 100,
      href: '/finance/ledger',
      icon: BookOpen,
      label: text('nav:ledger', 'Ledger'),
      keywords: text('places:ledger', 'journal entries chart of accounts bookkeeping trial balance'),
      description: text('nav:ledgerHint', 'Accounts, journals and the trial balance'),
      appId: 'finance',
      permission: 'finance',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'journal_entries', lists: ledgerQueries },
    { table: 'chart_of_accounts', lists: ['chart-of-accounts'] },
  ],
})
