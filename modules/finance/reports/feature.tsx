import { ChartColumn } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/finance/reports', screen: () => import('./ReportsScreen').then((file) => file.ReportsScreen) },
    {
      path: '/finance/reports/profit-loss',
      screen: () => import('./ProfitLossScreen').then((file) => file.ProfitLossScreen),
    },
    {
      path: '/finance/reports/balance-sheet',
      screen: () => import('./BalanceSheetScreen').then((file) => file.BalanceSheetScreen),
    },
    {
      path: '/finance/reports/general-ledger',
      screen: () => import('./GeneralLedgerScreen').then((file) => file.GeneralLedgerScreen),
    },
    {
      path: '/finance/reports/cash-flow',
      screen: () => import('./CashFlowScreen').then((file) => file.CashFlowScreen),
    },
    { path: '/finance/reports/aged', screen: () => import('./AgedScreen').then((file) => file.AgedScreen) },
    {
      path: '/finance/reports/customer-statement',
      screen: () => import('./CustomerStatementScreen').then((file) => file.CustomerStatementScreen),
    },
    { path: '/finance/reports/board', screen: () => import('./BoardScreen').then((file) => file.BoardScreen) },
    {
      path: '/finance/reports/templates',
      screen: () => import('./templates/TemplatesScreen').then((file) => file.TemplatesScreen),
    },
    {
      path: '/finance/reports/saved/:id',
      screen: () => import('./KeptReportScreen').then((file) => file.KeptReportScreen),
    },
    {
      path: '/finance/reports/trial-balance',
      screen: () => import('./TrialBalanceScreen').then((file) => file.TrialBalanceScreen),
    },
    {
      path: '/finance/reports/sales-tax',
      screen: () => import('./SalesTaxScreen').then((file) => file.SalesTaxScreen),
    },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 110,
      href: '/finance/reports',
      icon: ChartColumn,
      label: text('nav:reports', 'Reports'),
      keywords: text(
        'places:reports',
        'vat tax return sales tax profit and loss balance sheet cash flow annual accounts',
      ),
      description: text('nav:reportsHint', 'Profit, balance and cash, for any days'),
      appId: 'finance',
      permission: 'finance',
    },
  ],
  live: [
    { table: 'financial_reports', lists: ['financial-reports'] },
    { table: 'report_templates', lists: ['report-templates'] },
    { table: 'report_schedules', lists: ['report-schedules'] },
    { table: 'invoices', lists: ['sales-tax'] },
    { table: 'bills', lists: ['sales-tax'] },
    { table: 'currency_exchange_rates', lists: ['sales-tax'] },
  ],
})
