import { text, type Text } from '~/packages/core/text'

/** What the database has counted; absent where the person may not see it. */
export type AlertMetrics = {
  /** What is owed on overdue bills, by currency. */
  billsOverdue?: Record<string, number>
  /** What customers owe on late invoices. */
  invoicesOverdue?: Record<string, number>
  unreconciledCount?: number
  pendingOnboarding?: number
  pendingPayRuns?: number
}

export type OpsAlert = {
  id: string
  type: 'finance' | 'hr' | 'payroll'
  priority: 'urgent' | 'high' | 'medium' | 'low'
  title: Text
  /** With `amount` or `number` in it. */
  description: Text
  value?: Record<string, number>
  count?: number
  link: string
  /** Which company the list shall show. */
  companyId?: string | null
}

/** Some lines are always on their way. */
const usualLines = 10
const order: OpsAlert['priority'][] = ['urgent', 'high', 'medium', 'low']
const byPriority = (one: OpsAlert, other: OpsAlert) => order.indexOf(one.priority) - order.indexOf(other.priority)

/** What somebody should look at, the most urgent first. */
export function crossModuleAlerts({
  billsOverdue = {},
  invoicesOverdue = {},
  unreconciledCount = 0,
  pendingOnboarding = 0,
  pendingPayRuns = 0,
}: AlertMetrics): OpsAlert[] {
  const alerts: (OpsAlert | false)[] = [
    Object.values(billsOverdue).some((amount) => amount > 0) && {
      id: 'bills-overdue',
      type: 'finance',
      priority: 'high',
      title: text('ops:alerts.bills', 'Bills Overdue'),
      description: text('ops:alerts.billsText', '{{amount}} in overdue bills'),
      value: billsOverdue,
      link: '/finance/bills?state=overdue',
    },
    Object.values(invoicesOverdue).some((amount) => amount > 0) && {
      id: 'invoices-overdue',
      type: 'finance',
      priority: 'high',
      title: text('ops:alerts.invoices', 'Invoices Overdue'),
      description: text('ops:alerts.invoicesText', '{{amount}} in overdue invoices'),
      value: invoicesOverdue,
      link: '/ops/finance/invoices?state=overdue',
    },
    unreconciledCount > usualLines && {
      id: 'unreconciled',
      type: 'finance',
      priority: 'medium',
      title: text('ops:alerts.bank', 'Unreconciled Transactions'),
      description: text('ops:alerts.bankText', '{{number}} transactions need reconciliation'),
      count: unreconciledCount,
      link: '/finance/bank/reconcile',
    },
    pendingOnboarding > 0 && {
      id: 'pending-onboarding',
      type: 'hr',
      priority: 'medium',
      title: text('ops:alerts.onboarding', 'Pending Onboarding'),
      description: text('ops:alerts.onboardingText', '{{number}} employee(s) awaiting activation'),
      count: pendingOnboarding,
      link: '/hr/employees?status=onboarding',
    },
    pendingPayRuns > 0 && {
      id: 'pending-payroll',
      type: 'payroll',
      priority: 'high',
      title: text('ops:alerts.payroll', 'Pending Pay Run'),
      description: text('ops:alerts.payrollText', '{{number}} pay run(s) need processing'),
      count: pendingPayRuns,
      link: '/ops/payroll',
    },
  ]
  return alerts.filter((alert) => alert !== false).toSorted(byPriority)
}

/** The same with what waits in each company: its lists show no other one. */
export const alertsOfAll = ({
  companies,
  ...others
}: AlertMetrics & { companies: (AlertMetrics & { companyId: string | null })[] }): OpsAlert[] =>
  [
    ...companies.flatMap(({ companyId, ...own }) => crossModuleAlerts(own).map((alert) => ({ ...alert, companyId }))),
    ...crossModuleAlerts(others),
  ].toSorted(byPriority)
