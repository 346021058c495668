/*
 * Holds the queries behind the screens for platform keys, printers, print orders and wallet keys,
 * and shapes their rows for display. The registry comes from a backend function, the rest from
 * tables. Queries whose key starts with credentialsList are reloaded together when that first part
 * is invalidated; print orders and wallet secrets have keys of their own and must be named
 * separately. Print orders take the longest path: orders with their submissions are read first,
 * then the names of their workspaces, and both are merged into one flat row.
 */
import { queryOptions } from '@tanstack/react-query'
import { readWorkspaceNames } from '~/modules/operators/services/findWorkspaces'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import { walletKeys, type WalletKey } from '~/packages/core/platformKeys'

/**
 * First part of several query keys. Invalidation matches by prefix, so this one word reaches the
 * registry, the log and the printer switches at once.
 */
export const credentialsList = 'platform-credentials'

/** Every key with how it is set, and never its value. */
export const registryQuery = queryOptions({
  queryKey: [credentialsList, 'registry'],
  queryFn: async () => {
    const { rows, summary } = await callFunction('validate-platform-credentials', { action: 'registry' })
    // Gives an array of promises, since a note may need translating. Promise.all below waits for
    // them together and keeps the order of the rows. A row without a note passes through
    // unchanged.
    const noted = rows.map(async (row) => ({
      ...row,
      check_note: row.check_note && (await translateRefusal(row.check_note)),
    }))
    return { rows: await Promise.all(noted), summary }
  },
  staleTime: 5 * 60_000,
})
export type CredentialRow = FunctionAnswer<'validate-platform-credentials'>['rows'][number]

/** A typed name as settings are written: "stock photo key" becomes STOCK_PHOTO_KEY. */
export const normalizeKey = (typed: string): string => typed.trim().toUpperCase().replace(/\s+/g, '_')

/** Who changed which key when. */
export const keyLogQuery = backendQuery([credentialsList, 'audit-log'], () =>
  backendClient
    .from('super_admin_log')
    .select('id, action, target_name, super_admin_id, created_at')
    .eq('target_type', 'key')
    .order('created_at', { ascending: false })
    .limit(100),
)

/** Switches of printers, by the name of each. Without one a printer takes orders. */
export const printSwitchesQuery = backendQuery([credentialsList, 'print'], () =>
  backendClient
    .from('platform_credentials')
    .select('credential_key, credential_value')
    .like('credential_key', 'PRINT_READY_%'),
)

/**
 * The limit counts after the status filter, which the database applies: choosing a status gives up
 * to 200 orders of that status, not those among the newest 200.
 */
const mostOrders = 200
const failures = ['failed', 'error']

/** What a printer said when it refused: its own words, else the status. */
function reasonOf({ status, raw_response_json }: { status: string; raw_response_json: unknown }): string {
  // The first of message, error and detail that is a non-empty string wins. With { message: '',
  // error: 'Bad address' } the result is 'Bad address'; with none of them, the status itself, such
  // as 'failed'.
  const said = jsonObject(raw_response_json as never)
  const words = [said.message, said.error, said.detail].find((one) => typeof one === 'string' && one !== '')
  return typeof words === 'string' ? words : status
}

/** The newest print orders of all shops, with who took each and why one was refused. */
export async function loadPrintOrders(status: string, signal?: AbortSignal) {
  let orders = backendClient
    .from('print_orders')
    .select(
      'id, status, customer_json, totals_json, fulfilment_error, provider_order_id, print_file_url, created_at, workspace_id, submissions:print_provider_submissions(provider_id, status, raw_response_json, created_at)',
    )
    .order('created_at', { ascending: false })
    .limit(mostOrders)
  if (status !== 'all') orders = orders.eq('status', status)
  if (signal) orders = orders.abortSignal(signal)
  // Throws on a database error, so the query fails instead of showing an empty list.
  const { data } = await orders.throwOnError()
  const names = await readWorkspaceNames(
    data.map(({ workspace_id }) => workspace_id),
    signal,
  )
  return data.map(({ submissions, ...order }) => {
    // Sorted into a copy, oldest first, since the query orders the orders but not the submissions
    // within them. The printer is taken from the first submission and the reason from the first
    // failed one, which may be two different submissions. An order without submissions gets null
    // for both.
    const inOrder = submissions.toSorted((a, b) => a.created_at.localeCompare(b.created_at))
    const refused = inOrder.find((one) => failures.includes(one.status))
    return {
      ...order,
      workspace_name: names.get(order.workspace_id),
      provider_id: inOrder[0]?.provider_id ?? null,
      submission_error: refused ? reasonOf(refused) : null,
    }
  })
}
export type PrintOrder = Awaited<ReturnType<typeof loadPrintOrders>>[number]

/**
 * The status is part of the key, so each filter has its own cache entry. Passing the signal on
 * lets a request that is no longer wanted be cancelled.
 */
export const printOrdersQuery = (status: string) =>
  queryOptions({
    queryKey: ['platform-print-orders', status],
    queryFn: ({ signal }) => loadPrintOrders(status, signal),
  })

export type SecretStatus = { key: WalletKey; configured: boolean; lastUpdated?: string }

/** Which keys for passes are set, and since when. */
export const walletSecretsQuery = queryOptions({
  queryKey: ['platform-secrets'],
  queryFn: async ({ signal }) => {
    const rows = backendClient.from('platform_secrets').select('secret_key, is_configured, updated_at, last_rotated_at')
    const { data, error } = await rows.in('secret_key', walletKeys).abortSignal(signal)
    // The client returns errors instead of throwing them here, so it has to be thrown for the
    // query to count as failed.
    if (error) {
      console.error('Error fetching platform secrets:', error)
      throw error
    }
    // Goes through walletKeys rather than the rows, so a key without a row still appears, as not
    // configured. The date is that of the last rotation, else of the last change, else undefined.
    return walletKeys.map((key): SecretStatus => {
      const row = data.find(({ secret_key }) => secret_key === key)
      return {
        key,
        configured: row?.is_configured ?? false,
        lastUpdated: row?.last_rotated_at ?? row?.updated_at ?? undefined,
      }
    })
  },
})
