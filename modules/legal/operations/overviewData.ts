import { queryOptions } from '@tanstack/react-query'
import { addTo, type Sums } from '~/shared/records/sums'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'

type Figure = {
  kind: string
  currency: string | null
  amount: number | null
  item_count: number
  day: string | null
  /** Of what is looked up in lists that show one company. */
  company_id: string | null
}

/** Amounts by currency and numbers, each only where the person may see it. */
export function readOverview(figures: Figure[]) {
  const of = (kind: string, company: string | null) =>
    figures.filter((figure) => figure.kind === kind && figure.company_id === company)
  const sumsOf = (kind: string, company: string | null = null): Sums | undefined => {
    const found = of(kind, company)
    if (found.length === 0) return undefined
    const sums: Sums = {}
    for (const { currency, amount } of found) addTo(sums, currency ?? 'USD', amount ?? 0)
    return sums
  }
  const countOf = (kind: string, company: string | null = null) => of(kind, company)[0]?.item_count
  return {
    companies: [...new Set(figures.map(({ company_id }) => company_id))].map((companyId) => ({
      companyId,
      billsOverdue: sumsOf('bills_overdue', companyId),
      invoicesOverdue: sumsOf('invoices_overdue', companyId),
      unreconciledCount: countOf('bank_lines', companyId),
    })),
    billsOpen: sumsOf('bills_open'),
    invoicesOpen: sumsOf('invoices_open'),
    pendingOnboarding: countOf('onboarding'),
    pendingPayRuns: countOf('pay_runs_open'),
    paidToPeople: sumsOf('paid_to_people'),
    nextPay: sumsOf('next_pay'),
    nextPayDay: figures.find(({ kind }) => kind === 'next_pay')?.day,
    people: countOf('people'),
    signatures: countOf('signatures'),
  }
}

/** Everything that the overview counts, in one question. */
export const overviewQuery = (workspaceId: string, today: string) =>
  queryOptions({
    queryKey: ['ops-overview', workspaceId, today],
    queryFn: async ({ signal }) => {
      const wish = { p_workspace_id: workspaceId, p_today: today }
      return readOverview((await backendClient.rpc('ops_overview', wish).abortSignal(signal).throwOnError()).data)
    },
    enabled: workspaceId !== '',
    refetchOnMount: 'always',
  })

export type Overview = AnswerOf<typeof overviewQuery>
