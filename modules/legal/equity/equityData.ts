import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import type { JsonObject } from '~/packages/db/jsonObject'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { grantList, holderList, ledgerList } from './equity'

type Tables = Database['public']['Tables']
export type ShareClass = Tables['equity_share_classes']['Row']
export type EquityPlan = Tables['equity_plans']['Row']
export type Stakeholder = Tables['equity_stakeholders']['Row']
export type EquityGrant = Tables['equity_grants']['Row']
export type VestingEvent = Tables['vesting_events']['Row']
export type FinancingRound = Tables['equity_financing_rounds']['Row']
export type ConvertibleInstrument = Tables['equity_convertibles']['Row']
export type Valuation = Tables['equity_valuations']['Row']
export type ShareCertificate = Tables['share_certificates']['Row']
export type ShareSale = Tables['equity_share_sales']['Row']
type NewTransaction = Partial<Tables['equity_transactions']['Insert']> & {
  sale_id?: string
  convertible_id?: string
  certifies_rest?: boolean
  rest_certificate_number?: string | null
}
type NewGrant = Partial<Tables['equity_grants']['Insert']>

const newest = { ascending: false }

/** The share classes of a company with what is issued, set aside and free. */
export const classTotalsQuery = (entityId: string) =>
  backendQuery(['equity-share-classes', entityId, 'totals'], () =>
    backendClient.rpc('equity_class_totals', { p_entity_id: entityId }),
  )
export type ClassTotals = AnswerOf<typeof classTotalsQuery>[number]

/** The last day of an employee, for whoever may know it. */
export const lastDayQuery = (holderId: string) =>
  backendQuery(['equity-stakeholders', holderId, 'last-day'], () =>
    backendClient.from('equity_stakeholders').select('employees(end_date)').eq('id', holderId),
  )

export const countsQuery = (entityId: string) =>
  backendQuery(['equity-management', entityId], () => backendClient.rpc('equity_counts', { p_entity_id: entityId }))

/** The day on which the company last took money for new shares. */
export const lastRoundQuery = (entityId: string) =>
  backendQuery(['equity-valuations', entityId, 'last-round'], () =>
    backendClient.rpc('last_round_day', { p_entity_id: entityId }),
  )

/** The newest first: it decides what a share is worth. */
export const valuationsQuery = (entityId: string) =>
  backendQuery(['equity-valuations', entityId], () =>
    backendClient
      .from('equity_valuations')
      .select()
      .eq('entity_id', entityId)
      .order('valuation_date', newest)
      .order('created_at', newest)
      .limit(200),
  )

const holding = 'id, share_class, share_class_id, shares_owned'

/** As many holders as the overview can show. */
export const largestHoldersQuery = (entityId: string, count: number) =>
  backendQuery(['cap-table', entityId, 'largest'], () =>
    backendClient
      .from('equity_stakeholders')
      .select(`id, name, shares_owned, cap_table_entries(${holding})`)
      .eq('entity_id', entityId)
      .gt('shares_owned', 0)
      .eq('cap_table_entries.is_active', true)
      .order('shares_owned', newest)
      .order('id')
      .limit(count),
  )

export const holdersPageQuery = (entityId: string, state: ListState) =>
  listPageQuery('equity-stakeholders', entityId, { ...state }, () => {
    let found = backendClient
      .from('equity_stakeholders')
      .select(`*, cap_table_entries(${holding})`)
      .eq('entity_id', entityId)
      .eq('cap_table_entries.is_active', true)
    const words = buildSearchFilter(state.search, { columns: ['search_text'] })
    if (words) found = found.or(words)
    return inOrder(narrow(found, conditionsOf(holderList.filters, state.filters)), state.sort)
  })
export type ListedHolder = AnswerOf<typeof holdersPageQuery>['data'][number]

export const holderQuery = (workspaceId: string, id: string) =>
  recordQuery('equity-stakeholders', workspaceId, id, () =>
    backendClient
      .from('equity_stakeholders')
      .select(`*, cap_table_entries(${holding})`)
      .eq('cap_table_entries.is_active', true),
  )
export type HolderRecord = AnswerOf<typeof holderQuery>

export const mostFound = 20

/** Holders by a part of their name, for a field in which one is chosen. */
export async function findHolders(entityId: string, text: string, signal: AbortSignal) {
  let found = backendClient
    .from('equity_stakeholders')
    .select('id, name, email, shares_owned, linked_employee_id, linked_user_id')
    .eq('entity_id', entityId)
  const words = buildSearchFilter(text, { columns: ['search_text'] })
  if (words) found = found.or(words)
  return (await found.order('name').limit(mostFound).abortSignal(signal).throwOnError()).data
}

/** Employees who are not among the holders yet. */
export async function findEmployees(workspaceId: string, known: string[], text: string, signal: AbortSignal) {
  let found = backendClient
    .from('employee_directory')
    .select('id, name, email, user_id, avatar_url')
    .eq('workspace_id', workspaceId)
  const words = buildSearchFilter(text, { columns: ['search_text'] })
  if (words) found = found.or(words)
  if (known.length > 0) found = found.not('id', 'in', `(${known.join()})`)
  return (await found.order('name').limit(mostFound).abortSignal(signal).throwOnError()).data
}

/** What somebody holds of a class, as the page that asks knows it. */
export const holdingsQuery = (holderId: string) =>
  backendQuery(['cap-table', holderId, 'holdings'], () =>
    backendClient.from('cap_table_entries').select(holding).eq('stakeholder_id', holderId).eq('is_active', true),
  )

/** How many shares of each class somebody could give away on a day. */
export const sharesOnDayQuery = (holderId: string, day: string) =>
  backendQuery(['cap-table', holderId, 'on', day], () =>
    backendClient.rpc('shares_on_day', { p_holder_id: holderId, p_day: day }),
  )

/** How many options of a grant could be exercised on a day. */
export const exercisableQuery = (grantId: string, day: string) =>
  backendQuery(['equity-grants', grantId, 'exercisable', day], () =>
    backendClient.rpc('exercisable_options', { p_grant_id: grantId, p_day: day }),
  )

export const classQuery = (workspaceId: string, id: string) =>
  recordQuery('equity-share-classes', workspaceId, id, () => backendClient.from('equity_share_classes').select())

export const classHoldersQuery = (classId: string) =>
  backendQuery(['cap-table', classId, 'of-class'], () =>
    backendClient
      .from('cap_table_entries')
      .select('id, stakeholder_id, shareholder_name, shares_owned')
      .eq('share_class_id', classId)
      .eq('is_active', true)
      .order('shares_owned', newest)
      .limit(10),
  )

/** The option pools of a company, newest first. */
export const plansQuery = (entityId: string) =>
  backendQuery(['equity-plans', entityId], () =>
    backendClient.from('equity_plans').select().eq('entity_id', entityId).order('created_at', newest).limit(200),
  )

const grantParts = '*, share_class:equity_share_classes(class_name), plan:equity_plans(name)'

export const grantsPageQuery = (entityId: string, state: ListState) =>
  listPageQuery('equity-grants', entityId, { ...state }, () => {
    let found = backendClient.from('equity_grants').select(grantParts).eq('entity_id', entityId)
    const words = buildSearchFilter(state.search, { columns: ['grantee_name', 'grantee_email'] })
    if (words) found = found.or(words)
    return inOrder(narrow(found, conditionsOf(grantList.filters, state.filters)), state.sort)
  })
export type ListedGrant = AnswerOf<typeof grantsPageQuery>['data'][number]

export const grantQuery = (workspaceId: string, id: string) =>
  recordQuery('equity-grants', workspaceId, id, () => backendClient.from('equity_grants').select(grantParts))

export const holderGrantsQuery = (holderId: string) =>
  backendQuery(['equity-grants', holderId, 'of-holder'], () =>
    backendClient
      .from('equity_grants')
      .select('id, shares_granted, grant_date, status')
      .eq('stakeholder_id', holderId)
      .order('grant_date', newest)
      .limit(100),
  )

export const certificatesQuery = (holderId: string) =>
  backendQuery(['share-certificates', holderId], () =>
    backendClient
      .from('share_certificates')
      .select()
      .eq('stakeholder_id', holderId)
      .order('created_at', newest)
      .limit(100),
  )

/** How many shares of each class somebody holds, and how many their certificates say. */
export const certifiedQuery = (holderId: string) =>
  backendQuery(['share-certificates', holderId, 'certified'], () =>
    backendClient.rpc('certified_shares', { p_holder_id: holderId }),
  )

/** The certificates that say too much once somebody has given so many shares away. */
export const surplusQuery = (holderId: string, classId: string, given: number) =>
  backendQuery(['share-certificates', holderId, classId, 'surplus', given], () =>
    backendClient.rpc('surplus_certificates', { p_holder_id: holderId, p_class_id: classId, p_given: given }),
  )

/** Whose certificates say more than they hold. */
export const overstatedQuery = (entityId: string) =>
  backendQuery(['share-certificates', entityId, 'overstated'], () =>
    backendClient.rpc('overstated_holders', { p_entity_id: entityId }),
  )

export const replaceCertificates = async ({ holderId, classId }: { holderId: string; classId: string }) =>
  (await backendClient.rpc('replace_certificates', { p_holder_id: holderId, p_class_id: classId }).throwOnError()).data

export const vestingQuery = (grantId: string) =>
  backendQuery(['vesting-events', grantId], () =>
    backendClient
      .from('vesting_events')
      .select()
      .eq('grant_id', grantId)
      .order('vesting_date')
      .order('cumulative_vested')
      .limit(700),
  )

const names = `from:equity_stakeholders!equity_transactions_from_stakeholder_id_fkey(name),
  to:equity_stakeholders!equity_transactions_to_stakeholder_id_fkey(name), share_class:equity_share_classes(class_name),
  round:equity_financing_rounds(round_name)` as const

export function findLedger(entityId: string, { search, filters }: Pick<ListState, 'search' | 'filters'>) {
  let found = backendClient.from('equity_transactions').select(`*, ${names}`).eq('entity_id', entityId)
  const words = buildSearchFilter(search, { columns: ['certificate_number', 'notes'] })
  if (words) found = found.or(words)
  return narrow(found, conditionsOf(ledgerList.filters, filters))
}

export const ledgerPageQuery = (entityId: string, state: ListState) =>
  listPageQuery('equity-transactions', entityId, { ...state }, () => inOrder(findLedger(entityId, state), state.sort))
export type LedgerLine = AnswerOf<typeof ledgerPageQuery>['data'][number]

export const holderLedgerQuery = (holderId: string) =>
  backendQuery(['equity-transactions', holderId, 'of-holder'], () =>
    backendClient
      .from('equity_transactions')
      .select(`*, ${names}`)
      .or(`from_stakeholder_id.eq.${holderId},to_stakeholder_id.eq.${holderId}`)
      .order('transaction_date', newest)
      .order('created_at', newest)
      .limit(200),
  )

const asJson = (row: object): JsonObject => JSON.parse(JSON.stringify(row))

export const issueEquityGrant = async (grant: NewGrant) =>
  (await backendClient.rpc('issue_equity_grant', { p_grant: asJson(grant) }).throwOnError()).data

export const duplicateEquityGrant = async (p_grant_id: string, p_id: string, p_stakeholder_id: string) =>
  (await backendClient.rpc('duplicate_equity_grant', { p_grant_id, p_id, p_stakeholder_id }).throwOnError()).data

export const pauseGrant = async (p_grant_id: string) =>
  (await backendClient.rpc('pause_vesting', { p_grant_id }).throwOnError()).data
export const resumeGrant = async (p_grant_id: string) =>
  (await backendClient.rpc('resume_vesting', { p_grant_id }).throwOnError()).data

type Cancellation = { grantId: string; reason: string }
export const cancelEquityGrant = async ({ grantId, reason }: Cancellation) =>
  (await backendClient.rpc('cancel_equity_grant', { p_grant_id: grantId, p_reason: reason }).throwOnError()).data

export type Termination = { grantId: string; isGoodLeaver: boolean; date: string; reason: string }
export const terminateEquityGrant = async ({ grantId, isGoodLeaver, date, reason }: Termination) =>
  (
    await backendClient
      .rpc('terminate_equity_grant', {
        p_grant_id: grantId,
        p_is_good_leaver: isGoodLeaver,
        p_date: date,
        p_reason: reason,
      })
      .throwOnError()
  ).data

export type Exercise = { id: string; grantId: string; shares: number; date: string }
export const exerciseGrant = async ({ id, grantId, shares, date }: Exercise) =>
  (
    await backendClient
      .rpc('exercise_options', { p_grant_id: grantId, p_shares: shares, p_id: id, p_date: date })
      .throwOnError()
  ).data

export const recordEquityTransaction = async (transaction: NewTransaction) =>
  (await backendClient.rpc('record_equity_transaction', { p_transaction: asJson(transaction) }).throwOnError()).data
export type { NewTransaction }

export const correctEquityTransaction = async (p_id: string) =>
  (await backendClient.rpc('correct_equity_transaction', { p_id }).throwOnError()).data

/** Deletes those whom nothing names, and answers the others with what does. */
export const deleteStakeholders = async (p_ids: string[]) =>
  (await backendClient.rpc('delete_stakeholders', { p_ids }).throwOnError()).data

export const classUsesQuery = (classId: string) =>
  backendQuery(['equity-share-classes', classId, 'uses'], () =>
    backendClient.rpc('share_class_dependencies', { p_class_id: classId }),
  )
