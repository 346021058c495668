import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import type { HistoryEntry } from '~/modules/growth/history/history'
import { useCaller } from '~/modules/growth/history/useCaller'
import { useWriteHistory } from '~/modules/growth/history/useWriteHistory'
import type { Deal } from '~/modules/growth/services/deal'
import { invalidateDealQueries } from '~/modules/growth/services/invalidateDealQueries'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { dealQuery } from '~/modules/growth/services/useDeal'
import { useStageName } from '~/modules/growth/services/useStageName'
import { recordEvent } from '~/packages/core/activity/recordEvent'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import { ownChange } from '~/shared/live/ownChanges'
import { useRemoval } from '~/shared/records/useRemoval'
import type { Option } from '~/shared/ui/options'
import { showToast } from '~/shared/ui/showToast'
import { changeText } from './deals'
import { deleteDeals, insertDeal, readDeals, updateDeals, type DealChanges } from './dealsData'
import { showMove } from './showMove'
import { tellOfDeal } from './tellOfDeal'
import { useDealReader } from './useDealReader'

/** A company that is not there yet is made along. */
type NewDeal = DealChanges & { company: Option | null }

/** What the form of a deal keeps among the fields of the workspace's own. */
type OwnFields = { deal_type?: string | null; priority?: string | null }

/** A deal as it was before it was moved. */
type Moved = Pick<Deal, 'id' | 'stage' | 'lost_reason' | 'actual_close_date'>

export type DealFields = DealChanges & OwnFields

/** Making, changing and deleting deals, each with its line in the history. */
export function useDealChanges() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const caller = useCaller()
  const writeHistory = useWriteHistory()
  const stageName = useStageName()
  const reader = useDealReader()
  /** The board follows moves by itself. */
  const refreshLists = () => {
    invalidateDealQueries(queryClient, { includeDashboard: true })
    for (const name of ['distinct-deal-stages', 'deals-workspace-total', 'unified-audit-log'])
      void queryClient.invalidateQueries({ queryKey: [name] })
  }
  const refresh = () => {
    refreshLists()
    void queryClient.invalidateQueries({ queryKey: ['deals-board'] })
  }

  const create = useMutation({
    mutationFn: async ({ company, ...input }: NewDeal) => {
      const { workspaceId: workspace_id, userId } = caller()
      const company_id = await pickedCompanyId(company, { workspaceId: workspace_id, userId })
      const row = { name: '', value: 0, currency: 'USD', stage: 'lead', probability: 0, custom_fields: {}, ...input }
      const deal = await ownChange(
        insertDeal({ owner_id: userId, id: crypto.randomUUID(), ...row, company_id, workspace_id }),
      )
      const { id, name, value, currency, stage } = deal
      await writeHistory(workspace_id, {
        entity_type: 'deal',
        entity_id: id,
        activity_type: 'created',
        title: `Created deal: ${name}`.trim(),
        related_deal_id: id,
        related_contact_id: deal.contact_id,
        related_company_id: deal.company_id,
        metadata: { value, currency },
      })
      const payload = { deal_id: id, name, value, currency, stage }
      await recordEvent({ workspaceId: workspace_id, eventType: 'DEAL_CREATED', actorId: userId, payload })
      return deal
    },
    onSuccess: refresh,
    meta: { failureTitle: t('deals.notCreated', 'The deal could not be created') },
  })

  /** Changes one or several deals in the same way, and answers them as they were and as they are. */
  async function change({ ids, deal_type, priority, ...changes }: DealFields & { ids: string[] }) {
    const { workspaceId: workspace_id, userId } = caller()
    const before = new Map((await readDeals(ids)).map((deal) => [deal.id, deal]))
    const own = Object.fromEntries(Object.entries({ deal_type, priority }).filter(([, value]) => value !== undefined))
    const hasOwn = Object.keys(own).length > 0
    const custom_fields = { ...jsonObject(before.get(ids[0] ?? '')?.custom_fields), ...own }
    const changed = await ownChange(updateDeals(ids, hasOwn ? { ...changes, custom_fields } : changes))
    const updates = { ...changes, ...own }
    const entryOf = (deal: Deal): HistoryEntry => {
      const previous = before.get(deal.id)
      return {
        entity_type: 'deal',
        entity_id: deal.id,
        activity_type: 'updated',
        title: `Updated deal: ${previous?.name || deal.name}`,
        description: changeText(previous ?? {}, changes),
        related_deal_id: deal.id,
        metadata: { updates, previous: valuesBefore(previous, Object.keys(updates)) },
      }
    }
    await writeHistory(workspace_id, ...changed.map(entryOf))
    for (const deal of changed) {
      tellOfDeal({ previous: before.get(deal.id), deal, hasNewStage: 'stage' in changes, actorId: userId })
      const { queryKey } = dealQuery(workspaceId, deal.id)
      queryClient.setQueryData(queryKey, (known) => known && { ...known, ...deal })
    }
    return { before: changed.flatMap(({ id }) => before.get(id) ?? []), changed }
  }

  const update = useMutation({
    mutationFn: ({ id, ...changes }: DealFields & { id: string }) => change({ ids: [id], ...changes }),
    onSuccess: refresh,
    // The field that was changed says it.
    meta: { tellsFailure: true },
  })

  const undoMove = useMutation({
    mutationFn: async (before: Moved[]) => {
      for (const { id, stage, lost_reason, actual_close_date } of before)
        await change({ ids: [id], stage, lost_reason, actual_close_date })
    },
    onMutate: async (before) => {
      const shown = []
      for (const { id, stage } of before) shown.push(await showMove(reader, [id], stage))
      return shown
    },
    onError: (_error, _before, shown = []) => shown.toReversed().forEach(({ putBack }) => putBack()),
    // A lost deal has left the board, and comes back from the database.
    onSettled: refresh,
    meta: { failureTitle: t('deals.notMoved', 'The deal could not be moved') },
  })

  /** A deal that is lost may say why. */
  const moveStage = useMutation({
    mutationFn: (move: { ids: string[]; stage: string; lost_reason?: string | null }) => change(move),
    onMutate: ({ ids, stage }) => showMove(reader, ids, stage),
    onError: (_error, _move, shown) => shown?.putBack(),
    onSuccess: ({ before, changed }, { ids, stage }) => {
      const count = changed.length
      showToast({
        title:
          ids.length === 1
            ? t('i18n.dealUpdated', 'Deal updated')
            : t('deals.moved', {
                defaultValue_one: '{{count}} deal moved to {{stage}}',
                defaultValue_other: '{{count}} deals moved to {{stage}}',
                count,
                stage: stageName(stage),
              }),
        action: { label: t('common:undo', 'Undo'), onClick: () => undoMove.mutate(before) },
      })
      for (const { id: deal_id, workspace_id } of changed) {
        const activity = { workspaceId: workspace_id, userId: caller().userId, category: 'crm', entityType: 'deal' }
        void recordWorkspaceActivity({ ...activity, action: 'stage_changed', details: { deal_id, stage } })
      }
    },
    onSettled: (_result, _error, _move, shown) => {
      void shown?.finish()
      refreshLists()
    },
    meta: { failureTitle: t('deals.notMoved', 'The deal could not be moved') },
  })

  const remove = useRemoval({
    lists: { paged: 'deals-paginated', plain: 'deals' },
    remove: async (ids) => {
      const { workspaceId: workspace_id } = caller()
      const gone = await deleteDeals(ids)
      if (ids.length === 1) await writeHistory(workspace_id, ...gone.map(deletionEntry))
      return { count: gone.length, isBulk: ids.length > 1 }
    },
    onRemoved: ({ count, isBulk }) =>
      showToast({
        title: !isBulk
          ? t('i18n.dealDeleted', 'Deal deleted')
          : t('deals.deleted', {
              defaultValue_one: '{{count}} deal deleted',
              defaultValue_other: '{{count}} deals deleted',
              count,
            }),
      }),
    refresh: () => {
      refresh()
      invalidateDealQueries(queryClient, { includeTrash: true })
    },
    failureTitle: t('deals.notDeleted', 'Nothing was deleted'),
  })

  return { create, update, moveStage, undoMove, remove }
}

/** The earlier name, stage and value, and those of the changed fields. */
function valuesBefore(deal: Deal | undefined, fields: string[]) {
  const columns = { ...deal, ...jsonObject(deal?.custom_fields) }
  const known = Object.entries(columns).filter(([name]) => ['name', 'stage', 'value', ...fields].includes(name))
  return Object.fromEntries(known)
}

function deletionEntry({ id, name, value, currency, contact_id, company_id }: Deal) {
  return {
    entity_type: 'deal' as const,
    entity_id: id,
    activity_type: 'deleted' as const,
    title: `Deleted deal: ${name || 'Unknown'}`,
    metadata: { deleted_deal: { name, value, currency, contact_id, company_id }, value, currency },
  }
}
