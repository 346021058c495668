import { expect, it } from 'vitest'
import { crossModuleAlerts } from './alerts'

const ids = (metrics: Parameters<typeof crossModuleAlerts>[0]) => crossModuleAlerts(metrics).map(({ id }) => id)

it('begins with what is most urgent, and leaves out what is as usual or closed to the person', () => {
  expect(
    ids({
      unreconciledCount: 11,
      pendingOnboarding: 1,
      pendingPayRuns: 1,
      billsOverdue: { EUR: 120 },
      invoicesOverdue: { EUR: 50 },
    }),
  ).toEqual(['bills-overdue', 'invoices-overdue', 'pending-payroll', 'unreconciled', 'pending-onboarding'])
  expect(ids({ unreconciledCount: 10, pendingOnboarding: 0, billsOverdue: { EUR: 0 } })).toEqual([])
  expect(ids({})).toEqual([])
})
