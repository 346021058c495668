import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What the records of a table are called. */
export function useDependencyNames() {
  const { t } = useTranslation('legal')
  const names: Record<string, string> = {
    employees: t('uses.employees', 'Employees'),
    pay_runs: t('uses.payRuns', 'Pay runs'),
    invoices: t('uses.invoices', 'Invoices'),
    journal_entries: t('uses.entries', 'Ledger entries'),
    intercompany_transactions: t('uses.intercompany', 'Transactions between entities'),
    quotes: t('uses.quotes', 'Quotes'),
    credit_notes: t('uses.creditNotes', 'Credit notes'),
    recurring_invoices: t('uses.recurring', 'Recurring invoices'),
    revenue_schedules: t('uses.revenue', 'Spread revenue'),
    fixed_assets: t('uses.fixedAssets', 'Fixed assets'),
    equity_share_classes: t('uses.shareClasses', 'Share classes'),
    equity_stakeholders: t('uses.stakeholders', 'Holders of shares'),
    equity_transactions: t('uses.transactions', 'Share transactions'),
    equity_grants: t('uses.grants', 'Grants'),
    equity_plans: t('uses.plans', 'Option plans'),
    cap_table_entries: t('uses.capTable', 'Holdings'),
    vesting_events: t('uses.vesting', 'Vesting days'),
    share_certificates: t('uses.certificates', 'Share certificates'),
    equity_financing_rounds: t('uses.rounds', 'Financing rounds'),
    equity_convertibles: t('uses.convertibles', 'Convertibles'),
    equity_valuations: t('uses.valuations', 'Valuations'),
    equity_document_templates: t('uses.equityTemplates', 'Templates of equity documents'),
    equity_share_sales: t('uses.sales', 'Sales of shares'),
  }
  return (table: string) => names[table] ?? t('uses.other', 'Other records')
}
