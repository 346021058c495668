import { text, type Text } from '~/packages/core/text'
import type { Database } from '~/packages/db/database.types'

export type AccountType = 'asset' | 'liability' | 'equity' | 'revenue' | 'expense' | 'direct_cost'
export type Side = 'debit' | 'credit'
export type Account = Omit<
  Database['public']['Tables']['chart_of_accounts']['Row'],
  'created_at' | 'updated_at' | 'created_by' | 'workspace_id'
>

/** In the order of a balance sheet and of the profit and loss below it. */
export const accountTypes: Record<AccountType, { label: Text; plural: Text; side: Side }> = {
  asset: { label: text('finance:type.asset', 'Asset'), plural: text('finance:type.assets', 'Assets'), side: 'debit' },
  liability: {
    label: text('finance:type.liability', 'Liability'),
    plural: text('finance:type.liabilities', 'Liabilities'),
    side: 'credit',
  },
  equity: {
    label: text('finance:type.equity', 'Equity'),
    plural: text('finance:type.equity', 'Equity'),
    side: 'credit',
  },
  revenue: {
    label: text('finance:type.revenue', 'Revenue'),
    plural: text('finance:type.revenue', 'Revenue'),
    side: 'credit',
  },
  expense: {
    label: text('finance:type.expense', 'Expense'),
    plural: text('finance:type.expenses', 'Expenses'),
    side: 'debit',
  },
  direct_cost: {
    label: text('finance:type.directCost', 'Direct cost'),
    plural: text('finance:type.directCosts', 'Direct costs'),
    side: 'debit',
  },
}
export const accountTypeKeys = Object.keys(accountTypes) as AccountType[]

export const isAccountType = (type: string): type is AccountType => Object.hasOwn(accountTypes, type)

/** The side on which an account usually stands. */
export const normalSide = (type: string): Side => (isAccountType(type) ? accountTypes[type].side : 'debit')

export const accountName = ({ code, name }: Pick<Account, 'code' | 'name'>): string => `${code} ${name}`
