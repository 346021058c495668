import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database, Json } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { recordQuery } from '~/shared/records/recordQuery'
import { addDays, addMonths, daysBetween } from '~/packages/core/time/days'
import type { Side } from '~/packages/core/reports/agedTable'
import type { DateRange } from '~/packages/core/reports/sheet'
import type { Sheet } from '~/packages/core/reports/sheet'
import type { CustomerMove } from './customerStatement'

const forCompany = (entityId: string | null) => (entityId ? { p_entity_id: entityId } : {})

/** What moved on each account; without a first day everything up to the last one. */
export const movementsQuery = (
  workspaceId: string,
  { startDate, endDate }: { startDate?: string; endDate: string },
  entityId: string | null,
) =>
  queryOptions({
    queryKey: ['ledger-postings', workspaceId, 'movements', startDate, endDate, entityId],
    queryFn: async ({ signal }) => {
      const wish = {
        p_workspace_id: workspaceId,
        p_end_date: endDate,
        ...(startDate && { p_start_date: startDate }),
        ...forCompany(entityId),
      }
      return fetchAllRows(() =>
        backendClient.rpc('get_account_movements', wish).order('code').order('account_id').abortSignal(signal),
      )
    },
    enabled: workspaceId !== '',
  })

/** By how much the books differ from what lay in stock at the end of a day. */
export const stockInBooksQuery = (workspaceId: string, day: string) =>
  queryOptions({
    queryKey: ['ledger-postings', workspaceId, 'stock', day],
    queryFn: async ({ signal }) => {
      const wish = { p_workspace_id: workspaceId, p_day: day }
      return (await backendClient.rpc('get_stock_in_books', wish).abortSignal(signal).throwOnError()).data[0] ?? null
    },
    enabled: workspaceId !== '',
  })
export type StockInBooks = NonNullable<AnswerOf<typeof stockInBooksQuery>>

/** Goods of which nobody knows yet what they are worth, as a rate of exchange is missing. */
export const unvaluedGoodsQuery = (workspaceId: string) =>
  backendQuery(['ledger-postings', workspaceId, 'unvalued goods'], () =>
    backendClient.rpc('get_unvalued_goods', { p_workspace_id: workspaceId }, { get: true }).limit(100),
  )

type StockValue = {
  id: string
  workspaceId: string
  entityId: string | null
  day: string
  difference: number
  /** What of it was no cost. */
  brought: number
}

/** Brings the books to what lay in stock that day. Repeated with the same id it is the same entry. */
export async function postStockValue({ id, workspaceId, entityId, ...value }: StockValue): Promise<void> {
  const { day, difference, brought } = value
  const amounts = { p_difference: difference, p_brought: brought }
  const wish = { p_id: id, p_workspace_id: workspaceId, p_day: day, ...amounts, ...forCompany(entityId) }
  await backendClient.rpc('post_stock_value', wish).throwOnError()
}

/** How many people the company employed on a day. */
export const headcountQuery = (workspaceId: string, entityId: string | null, day: string) =>
  backendQuery<number>(['headcount', workspaceId, entityId, day], () =>
    backendClient.rpc('get_headcount', { p_workspace_id: workspaceId, p_day: day, ...forCompany(entityId) }),
  )

/** What all bank accounts held at the end of a day, each currency by itself. */
export const bankSumsQuery = (workspaceId: string, day: string, entityId: string | null) =>
  backendQuery(['bank-accounts', workspaceId, 'cash', entityId, day], () =>
    backendClient.rpc('get_bank_sums_before', {
      p_workspace_id: workspaceId,
      p_day: addDays(day, 1),
      ...forCompany(entityId),
    }),
  )

const mostParts = 24

/** A range in parts of whole months, as many at most however long it is. */
function partsOf({ startDate, endDate }: DateRange): DateRange[] {
  const months = Math.max(1, Math.ceil(daysBetween(startDate, endDate) / 30 / mostParts))
  const parts: DateRange[] = []
  let from = startDate
  while (from <= endDate) {
    const next = addMonths(`${from.slice(0, 7)}-01`, months)
    const last = addDays(next, -1)
    parts.push({ startDate: from, endDate: last < endDate ? last : endDate })
    from = next
  }
  return parts
}

type LedgerLine = Database['public']['Functions']['get_ledger_lines']['Returns'][number]
type CashMove = Database['public']['Functions']['get_cash_moves']['Returns'][number]

/** The posted lines between two days, of one account or of all. */
export async function loadPostedLines(
  workspaceId: string,
  range: DateRange,
  entityId: string | null,
  accountId: string | null,
  signal: AbortSignal,
): Promise<LedgerLine[]> {
  const read = async ({ startDate, endDate }: DateRange) => {
    const wish = {
      p_workspace_id: workspaceId,
      p_start_date: startDate,
      p_end_date: endDate,
      ...forCompany(entityId),
      ...(accountId && { p_account_id: accountId }),
    }
    const lines = backendClient.rpc('read_ledger_lines', wish, { get: true }).abortSignal(signal)
    return (await lines.throwOnError()).data as LedgerLine[]
  }
  return (await Promise.all(partsOf(range).map(read))).flat()
}

async function loadCashMoves(workspaceId: string, range: DateRange, entityId: string | null, signal: AbortSignal) {
  const read = async ({ startDate, endDate }: DateRange) => {
    const wish = { p_workspace_id: workspaceId, p_start_date: startDate, p_end_date: endDate, ...forCompany(entityId) }
    const moves = backendClient.rpc('read_cash_moves', wish, { get: true }).abortSignal(signal)
    return (await moves.throwOnError()).data as CashMove[]
  }
  return (await Promise.all(partsOf(range).map(read))).flat()
}

export const ledgerLinesQuery = (
  workspaceId: string,
  range: DateRange,
  entityId: string | null,
  accountId: string | null,
) =>
  queryOptions({
    queryKey: ['ledger-postings', workspaceId, 'lines', range, entityId, accountId],
    queryFn: ({ signal }) => loadPostedLines(workspaceId, range, entityId, accountId, signal),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

/** What the bank moved between two days, and what its lines came to before. A failed read is no empty statement. */
export const bankMovesQuery = (workspaceId: string, { startDate, endDate }: DateRange, entityId: string | null) =>
  queryOptions({
    queryKey: ['bank-transactions', workspaceId, 'cash-flow', startDate, endDate, entityId],
    queryFn: async ({ signal }) => {
      const before = { p_workspace_id: workspaceId, p_day: startDate, ...forCompany(entityId) }
      const [lines, opening] = await Promise.all([
        loadCashMoves(workspaceId, { startDate, endDate }, entityId, signal),
        backendClient.rpc('get_bank_sums_before', before).abortSignal(signal).throwOnError(),
      ])
      return { lines, opening: opening.data }
    },
    enabled: workspaceId !== '',
  })

/** What was open at the end of a day: owed to us, or by us. */
export const openPapersQuery = (workspaceId: string, side: Side, day: string, entityId: string | null) =>
  queryOptions({
    queryKey: [side === 'payables' ? 'bills' : 'invoices', workspaceId, 'aged', day, entityId],
    queryFn: ({ signal }) =>
      fetchAllRows(() => {
        const wish = { p_workspace_id: workspaceId, p_side: side, p_day: day, ...forCompany(entityId) }
        return backendClient.rpc('get_open_papers', wish).order('due_date').order('id').abortSignal(signal)
      }),
    enabled: workspaceId !== '',
  })

export const personQuery = (workspaceId: string, id: string) =>
  recordQuery('billed-people', workspaceId, id, () =>
    backendClient.from('hub_contacts').select('id, full_name, email, preferred_language'),
  )

/** All that ever changed what a customer owes: a company, or a person for themselves. */
export const customerMovesQuery = (
  workspaceId: string,
  { companyId, personId }: { companyId: string; personId: string },
  entityId: string | null,
) =>
  queryOptions({
    queryKey: ['invoices', workspaceId, 'statement', companyId, personId, entityId],
    queryFn: async ({ signal }) => {
      const customer = personId ? { p_person_id: personId } : { p_company_id: companyId }
      const wish = { p_workspace_id: workspaceId, ...customer, ...forCompany(entityId) }
      const moves = await fetchAllRows(() =>
        backendClient
          .rpc('get_customer_moves', wish)
          .order('day')
          .order('invoice_number')
          .order('invoice_id')
          .order('kind')
          .order('amount')
          .abortSignal(signal),
      )
      return moves.map((move) => ({ ...move, kind: move.kind as CustomerMove['kind'] }))
    },
    enabled: workspaceId !== '' && (companyId !== '' || personId !== ''),
  })

export type KeptReport = {
  id: string
  workspaceId: string
  entityId: string | null
  reportType: string
  name: string
  dateRange: DateRange
  data: { sheets: Sheet[] }
}

export async function saveReport({
  id,
  workspaceId,
  entityId,
  reportType,
  name,
  dateRange,
  data,
}: KeptReport): Promise<void> {
  await backendClient
    .from('financial_reports')
    .upsert({
      id,
      workspace_id: workspaceId,
      entity_id: entityId,
      report_type: reportType,
      name,
      period_start: dateRange.startDate,
      period_end: dateRange.endDate,
      data: data as Json,
      status: 'generated',
    })
    .throwOnError()
}

export const keptReportsQuery = (workspaceId: string) =>
  backendQuery(['financial-reports', workspaceId], () =>
    backendClient
      .from('financial_reports')
      .select('id, report_type, name, period_start, period_end, generated_at, generated_by')
      .eq('workspace_id', workspaceId)
      .order('generated_at', { ascending: false })
      .limit(200),
  )

export const keptReportQuery = (workspaceId: string, id: string) =>
  queryOptions({
    queryKey: ['financial-reports', workspaceId, id],
    queryFn: async ({ signal }) => {
      const kept = backendClient.from('financial_reports').select().eq('workspace_id', workspaceId).eq('id', id)
      return (await kept.abortSignal(signal).maybeSingle().throwOnError()).data
    },
    enabled: workspaceId !== '',
  })

/** How a printed report looks: the template that the workspace chose for it, else its first one. */
export async function readReportTemplate(workspaceId: string, reportType: string): Promise<string | undefined> {
  const templates = backendClient
    .from('report_templates')
    .select('html_content')
    .eq('workspace_id', workspaceId)
    .eq('report_type', reportType)
  const { data } = await templates.order('is_default', { ascending: false }).order('created_at').limit(1).throwOnError()
  return data[0]?.html_content || undefined
}
