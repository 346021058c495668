import { expect, it } from 'vitest'
import { alertsOfAll, crossModuleAlerts } from './alerts'
import { readOverview } from './overviewData'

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

it('names what waits in each company by itself, as its lists do', () => {
  const figure = { currency: 'EUR', amount: null, item_count: 1, day: null, company_id: null }
  const late = { ...figure, kind: 'invoices_overdue' }
  const overview = readOverview([
    { ...late, company_id: 'bergen', amount: 50 },
    { ...late, company_id: 'hamburg', amount: 70 },
    { ...late, company_id: 'hamburg', currency: 'NOK', amount: 9 },
    { ...figure, kind: 'bills_overdue', amount: 3 },
    { ...figure, kind: 'pay_runs_open' },
  ])
  expect(alertsOfAll(overview).map(({ id, companyId, value }) => [id, companyId, value])).toEqual([
    ['invoices-overdue', 'bergen', { EUR: 50 }],
    ['invoices-overdue', 'hamburg', { EUR: 70, NOK: 9 }],
    ['bills-overdue', null, { EUR: 3 }],
    ['pending-payroll', undefined, undefined],
  ])
})
