import {
  BookOpen,
  ChartColumn,
  FileChartColumn,
  HandCoins,
  Landmark,
  Percent,
  Scale,
  UserRound,
  Waves,
  type LucideIcon,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

type Report = { type: string; place: string; label: Text; text: Text; icon: LucideIcon; tone: Tone }

export const reports: Report[] = [
  {
    type: 'profit_loss',
    place: 'profit-loss',
    label: text('reports:profitLoss', 'Profit & Loss'),
    text: text('reports:about.profitLoss', 'What was earned and spent, beside the year before'),
    icon: ChartColumn,
    tone: 'green',
  },
  {
    type: 'balance_sheet',
    place: 'balance-sheet',
    label: text('reports:balanceSheet', 'Balance Sheet'),
    text: text('reports:about.balanceSheet', 'What there is on any day, and to whom it belongs'),
    icon: Landmark,
    tone: 'blue',
  },
  {
    type: 'cash_flow',
    place: 'cash-flow',
    label: text('reports:cashFlow', 'Cash Flow Statement'),
    text: text('reports:about.cashFlow', 'Where money came from and went, by what the bank says'),
    icon: Waves,
    tone: 'teal',
  },
  {
    type: 'general_ledger',
    place: 'general-ledger',
    label: text('reports:generalLedger', 'General Ledger'),
    text: text('reports:about.generalLedger', 'Every movement of an account with its running sum'),
    icon: BookOpen,
    tone: 'purple',
  },
  {
    type: 'aged_receivables',
    place: 'aged',
    label: text('reports:aged', 'Aged Receivables and Payables'),
    text: text('reports:about.aged', 'Who owes for how long, and whom we owe'),
    icon: HandCoins,
    tone: 'amber',
  },
  {
    type: 'customer_statement',
    place: 'customer-statement',
    label: text('reports:customerStatement', 'Customer Statement'),
    text: text('reports:about.customerStatement', 'What a customer was billed and has paid'),
    icon: UserRound,
    tone: 'orange',
  },
  {
    type: 'trial_balance',
    place: 'trial-balance',
    label: text('finance:tabs.trialBalance', 'Trial Balance'),
    text: text('reports:about.trialBalance', 'Every account at the end of a day'),
    icon: Scale,
    tone: 'blue',
  },
  {
    type: 'sales_tax',
    place: 'sales-tax',
    label: text('finance:tabs.salesTax', 'Sales Tax'),
    text: text('reports:about.salesTax', 'The tax on sales and purchases, by its rates'),
    icon: Percent,
    tone: 'red',
  },
  {
    type: 'board',
    place: 'board',
    label: text('reports:boardReport', 'Board Report'),
    text: text('reports:about.board', 'The last four quarters on one page, as PDF'),
    icon: FileChartColumn,
    tone: 'green',
  },
]

export const reportHref = (place: string): string => `/finance/reports/${place}`
