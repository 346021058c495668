/** What can be mailed by itself. A statement for a customer is sent from its page, in their language. */
export const mailedReports = [
  'profit_loss',
  'balance_sheet',
  'cash_flow',
  'general_ledger',
  'aged_receivables',
  'trial_balance',
  'sales_tax',
  'board',
] as const
export type MailedReport = (typeof mailedReports)[number]
