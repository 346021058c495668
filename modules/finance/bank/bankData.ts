import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database, Json } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { foldStats, noStats, type BankAccountTxnStats } from './bankStats'

/** Everything that shows lines of the bank. */
export const bankQueries = [
  'bank-accounts',
  'bank-transactions',
  'bank-account-txn-stats',
  'bank-statement-imports',
  'open-bank-lines',
]

const columns = `id, entity_id, account_name, bank_name, provider, currency, current_balance, account_number_masked, account_number,
  routing_number, metadata, sync_status, sync_error`

export const bankAccountsQuery = (workspaceId: string, entityId: string | null) =>
  backendQuery(['bank-accounts', workspaceId, entityId], () => {
    let ours = backendClient.from('bank_accounts').select(columns).eq('workspace_id', workspaceId)
    if (entityId) ours = ours.eq('entity_id', entityId)
    return ours.order('created_at').order('id')
  })

export type BankAccount = AnswerOf<typeof bankAccountsQuery>[number]

/** The accounts of the chosen company. */
export function useBankAccounts() {
  const { selectedEntityId } = useSelectedEntity()
  return useQuery(bankAccountsQuery(useWorkspaceId(), selectedEntityId))
}

/** What the lines of each account come to, of the chosen company unless another is named. While that is not known nothing may be shown of it. */
export function useBankAccountTxnStats(companyId?: string | null): BankAccountTxnStats & { isKnown: boolean } {
  const workspaceId = useWorkspaceId()
  const chosen = useSelectedEntity().selectedEntityId
  const selectedEntityId = companyId ?? chosen
  const { data } = useQuery({
    queryKey: ['bank-account-txn-stats', workspaceId, selectedEntityId],
    queryFn: async ({ signal }) => {
      const scope = { p_workspace_id: workspaceId, ...(selectedEntityId && { p_entity_id: selectedEntityId }) }
      return foldStats((await backendClient.rpc('bank_account_stats', scope).abortSignal(signal).throwOnError()).data)
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
  return { ...(data ?? noStats), isKnown: data !== undefined }
}

/** What the books say of each account, and by how much that differs from the bank. */
export function useBankBooks(companyId?: string | null) {
  const workspaceId = useWorkspaceId()
  const chosen = useSelectedEntity().selectedEntityId
  const selectedEntityId = companyId ?? chosen
  const { data } = useQuery(
    backendQuery(['bank-accounts', 'books', workspaceId, selectedEntityId], () =>
      backendClient.rpc('get_bank_books', {
        p_workspace_id: workspaceId,
        ...(selectedEntityId && { p_entity_id: selectedEntityId }),
      }),
    ),
  )
  return new Map(data?.map((row) => [row.bank_account_id, row]))
}

/** Posts by how much the books differ from the bank. Repeated with the same id it is the same entry. */
export async function postBankDifference(p_account_id: string, p_difference: number, p_id: string): Promise<void> {
  await backendClient.rpc('post_bank_difference', { p_account_id, p_difference, p_id }).throwOnError()
}

export type AccountFields = Partial<
  Pick<
    Database['public']['Tables']['bank_accounts']['Insert'],
    | 'account_name'
    | 'bank_name'
    | 'provider'
    | 'currency'
    | 'current_balance'
    | 'account_number_masked'
    | 'account_number'
    | 'routing_number'
    | 'entity_id'
  >
> & { metadata?: Json }

/** Repeated with the same id it is the same account. */
export async function insertBankAccount(workspace_id: string, id: string, fields: AccountFields) {
  const row = { ...fields, account_name: fields.account_name ?? '', id, workspace_id }
  const made = backendClient.from('bank_accounts').upsert(row, { onConflict: 'id' })
  return (await made.select(columns).single().throwOnError()).data
}

export const updateBankAccount = (id: string, fields: AccountFields): Promise<void> =>
  changeRow('bank_accounts', id, fields)

export const deleteBankAccount = (id: string): Promise<void> => deleteRow('bank_accounts', id)

/** Statements that were taken in, newest first. */
export function useBankStatementImports(accountId?: string) {
  const workspaceId = useWorkspaceId()
  const one = accountId === undefined || accountId === 'all' ? 'all' : accountId
  return useQuery({
    queryKey: ['bank-statement-imports', workspaceId, one],
    queryFn: async ({ signal }) => {
      let ours = backendClient
        .from('bank_statement_imports')
        .select('*, matched:bank_transactions(id)')
        .eq('workspace_id', workspaceId)
        .eq('matched.is_reconciled', true)
        .limit(1, { referencedTable: 'matched' })
      if (one !== 'all') ours = ours.eq('bank_account_id', one)
      const newest = ours.order('imported_at', { ascending: false }).limit(200)
      return (await newest.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
  })
}

export type StatementLine = { date: string; description: string; merchant?: string; amount: number }

/** The places of those lines that the account has already. */
export const knownLinesQuery = (accountId: string, statement: string, lines: StatementLine[]) =>
  queryOptions({
    queryKey: ['known-bank-lines', accountId, statement],
    queryFn: async ({ signal }) => {
      const wish = { p_account_id: accountId, p_lines: lines }
      return (await backendClient.rpc('known_bank_lines', wish).abortSignal(signal).throwOnError()).data
    },
    enabled: lines.length > 0,
    placeholderData: keepPreviousData,
    staleTime: 0,
    gcTime: 0,
  })

/** As long as nothing of it is matched. */
export async function takeBackStatement(p_import_id: string): Promise<void> {
  await backendClient.rpc('take_back_bank_import', { p_import_id }).throwOnError()
}

/** How the latest files of an account were read. */
export async function readStatementLayouts(accountId: string): Promise<Json[]> {
  const { data } = await backendClient
    .from('bank_statement_imports')
    .select('layout')
    .eq('bank_account_id', accountId)
    .not('layout', 'is', null)
    .order('imported_at', { ascending: false })
    .limit(20)
    .throwOnError()
  return data.map(({ layout }) => layout)
}

export type Statement = {
  accountId: string
  importId: string
  kind: string
  name: string
  lines: StatementLine[]
  layout: Json | undefined
}

export async function takeStatement({ accountId, importId, kind, name, lines, layout }: Statement) {
  const wish = {
    p_account_id: accountId,
    p_import_id: importId,
    p_source_kind: kind,
    p_file_name: name,
    p_lines: lines,
    ...(layout && { p_layout: layout }),
  }
  return (await backendClient.rpc('import_bank_transactions', wish).throwOnError()).data
}
