/*
 * Reads and writes the commission settings, the staff who can be chosen and the commissions of an
 * invoice. Reads are query options that components pass to useQuery, and writes are plain async
 * functions for mutations. Most database calls here end in throwOnError, so that a failure rejects
 * the promise and reaches the mutation or query.
 */
import { queryOptions } from '@tanstack/react-query'
import { deleteRow } from '~/shared/records/changeRow'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery, backendQuery } from '~/packages/db/backendQuery'
import type { PayoutTrigger, Share, Staff } from './commissions'

const defaults = { default_percent: 10, payout_trigger: 'invoice_paid' }

/** The rules of the workspace, over the built-in ones. */
export const commissionSettingsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['commission_settings', workspaceId],
    queryFn: async ({ signal }) => {
      const stored = backendClient.from('commission_settings').select('default_percent, payout_trigger')
      const { data } = await stored.eq('workspace_id', workspaceId).abortSignal(signal).maybeSingle().throwOnError()
      // Later spreads win, so stored columns replace the defaults. A workspace without a row
      // yields null, which spreads to nothing and leaves 10 percent and invoice_paid.
      return { workspace_id: workspaceId, ...defaults, ...data }
    },
    enabled: workspaceId !== '',
  })

export type CommissionRules = { default_percent?: number; payout_trigger?: PayoutTrigger }

export async function saveCommissionSettings(workspaceId: string, rules: CommissionRules): Promise<void> {
  const row = { ...rules, workspace_id: workspaceId, updated_at: new Date().toISOString() }
  // The conflict on workspace_id turns a second save into an update of the same row. Columns
  // missing from the rules keep their value then, so saving only the percent leaves the trigger
  // alone.
  await backendClient.from('commission_settings').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
}

/** Answers how many commissions follow the new rule. */
export async function applyToUnpaid(workspaceId: string, trigger: PayoutTrigger): Promise<number> {
  const wish = { p_workspace_id: workspaceId, p_trigger: trigger }
  return (await backendClient.rpc('apply_commission_payout_trigger', wish).throwOnError()).data ?? 0
}

/**
 * Ordering by id after name gives people of the same name a fixed order.
 */
export const commissionStaffQuery = (workspaceId: string) =>
  allRowsQuery<Staff>(
    ['commission-staff', workspaceId],
    () => backendClient.rpc('list_commission_staff', { p_workspace_id: workspaceId }).order('name').order('id'),
    { staleTime: 60_000 },
  )

/**
 * Mutations invalidate by the first part of this key, so it must stay the same in both places.
 */
export const invoiceCommissionsQuery = (workspaceId: string, invoiceId: string) =>
  backendQuery(['invoice_commissions', workspaceId, invoiceId], () =>
    backendClient
      .from('invoice_commissions')
      .select('id, employee_id, team_label, amount, allocation_percent, currency, status')
      .eq('invoice_id', invoiceId)
      .order('created_at')
      .order('id'),
  )

type Allocation = { workspaceId: string; invoiceId: string; currency: string; trigger: PayoutTrigger; shares: Share[] }

export async function insertCommissions(allocation: Allocation): Promise<void> {
  const { workspaceId, invoiceId, currency, trigger, shares } = allocation
  const common = { workspace_id: workspaceId, invoice_id: invoiceId, currency, payout_trigger: trigger }
  // All shares go into one insert, so a team's commissions are stored together or not at all.
  await backendClient
    .from('invoice_commissions')
    .insert(shares.map((share) => ({ ...share, ...common })))
    .throwOnError()
}

export const deleteCommission = (id: string): Promise<void> => deleteRow('invoice_commissions', id)
