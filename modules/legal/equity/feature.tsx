import { Landmark, Layers, PieChart, Sprout } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/ops/equity', screen: () => import('./EquityScreen').then((file) => file.EquityScreen) },
    { path: '/ops/equity/grants', screen: () => import('./GrantsScreen').then((file) => file.GrantsScreen) },
    { path: '/ops/equity/grants/:id', screen: () => import('./GrantScreen').then((file) => file.GrantScreen) },
    { path: '/ops/equity/holders', screen: () => import('./HoldersScreen').then((file) => file.HoldersScreen) },
    { path: '/ops/equity/holders/:id', screen: () => import('./HolderScreen').then((file) => file.HolderScreen) },
    {
      path: '/ops/equity/classes',
      screen: () => import('./ShareClassesScreen').then((file) => file.ShareClassesScreen),
    },
    {
      path: '/ops/equity/classes/:id',
      screen: () => import('./ShareClassScreen').then((file) => file.ShareClassScreen),
    },
    { path: '/ops/equity/ledger', screen: () => import('./ShareLedgerScreen').then((file) => file.ShareLedgerScreen) },
    {
      path: '/ops/equity/financing',
      screen: () => import('./financing/EquityFinancingScreen').then((file) => file.EquityFinancingScreen),
    },
  ],
  navigation: [
    {
      section: 'operations',
      order: 20,
      href: '/ops/equity',
      icon: PieChart,
      label: text('nav:equity', 'Equity'),
      description: text('nav:equityHint', 'Who owns the company, grants and rounds'),
      appId: 'equity',
      permission: 'finance',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    {
      table: 'equity_transactions',
      lists: ['equity-transactions', 'cap-table', 'equity-share-classes', 'equity-management'],
    },
    {
      table: 'equity_grants',
      lists: ['equity-grants', 'vesting-events', 'equity-plans', 'equity-share-classes', 'equity-management'],
    },
    { table: 'equity_share_classes', lists: ['equity-share-classes'] },
    { table: 'equity_plans', lists: ['equity-plans', 'equity-share-classes'] },
    { table: 'equity_stakeholders', lists: ['equity-stakeholders', 'cap-table', 'equity-management'] },
    { table: 'equity_valuations', lists: ['equity-valuations', 'equity-management'] },
    { table: 'equity_financing_rounds', lists: ['equity-financing', 'equity-management'] },
    { table: 'equity_convertibles', lists: ['equity-financing', 'equity-management'] },
    { table: 'equity_share_sales', lists: ['equity-financing', 'equity-management'] },
  ],
  records: [
    {
      kind: 'equity_grant',
      label: text('nav:equityGrant', 'Grant'),
      icon: Sprout,
      href: (id) => `/ops/equity/grants/${id}`,
    },
    {
      kind: 'stakeholder',
      label: text('nav:shareholder', 'Holder of shares'),
      icon: Landmark,
      href: (id) => `/ops/equity/holders/${id}`,
    },
    {
      kind: 'share_class',
      label: text('nav:shareClass', 'Share class'),
      icon: Layers,
      href: (id) => `/ops/equity/classes/${id}`,
    },
  ],
  log: {
    equity_grant_created: text('equity:log.granted', 'Grant issued'),
    equity_grant_paused: text('equity:log.paused', 'Vesting paused'),
    equity_grant_resumed: text('equity:log.resumed', 'Vesting resumed'),
    equity_grant_cancelled: text('equity:log.cancelled', 'Grant cancelled'),
    equity_grant_terminated: text('equity:log.terminated', 'Grant ended'),
    equity_transaction_created: text('equity:log.transaction', 'Shares recorded'),
  },
})
