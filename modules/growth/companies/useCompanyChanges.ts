import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { bulkDeletionEntries } from '~/modules/growth/history/history'
import { useCaller } from '~/modules/growth/history/useCaller'
import { useWriteHistory } from '~/modules/growth/history/useWriteHistory'
import type { Company } from '~/modules/growth/services/company'
import { findOrCreateCompany } from '~/modules/growth/services/findOrCreateCompany'
import { invalidateCompanyQueries } from '~/modules/growth/services/invalidateCompanyQueries'
import { companyQuery, withReadDefaults } from '~/modules/growth/services/useCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownChange } from '~/shared/live/ownChanges'
import { useRemoval } from '~/shared/records/useRemoval'
import { showToast } from '~/shared/ui/showToast'
import { binCompanies, updateCompany, type CompanyChanges } from './companiesData'

type NewCompany = Partial<Company> & { /** Where it comes from. */ _source?: string }

const emptyAsNull = <Value>(value: Value) => value || null

/** Making, changing and deleting companies, each with its line in the history. */
export function useCompanyChanges() {
  const { t } = useTranslation()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const caller = useCaller()
  const writeHistory = useWriteHistory()
  const refresh = () => {
    invalidateCompanyQueries(queryClient, { includeTrash: true })
    for (const name of ['unified-audit-log', 'dashboard-stats'])
      void queryClient.invalidateQueries({ queryKey: [name] })
  }

  const create = useMutation({
    mutationFn: async ({ _source = 'manual', ...input }: NewCompany) => {
      const { industry, size, website, phone, email, status, owner_id, headquarters, notes } = input
      const match = await findOrCreateCompany({
        ...caller(),
        name: input.name ?? '',
        domain: input.domain || website,
        source: _source,
        additionalFields: {
          industry: emptyAsNull(industry),
          size: emptyAsNull(size),
          website: emptyAsNull(website),
          phone: emptyAsNull(phone),
          email: emptyAsNull(email),
          status: status || 'active',
          owner_id: emptyAsNull(owner_id),
          headquarters: emptyAsNull(headquarters),
          notes: emptyAsNull(notes),
        },
      })
      const { companyId: id, companyName: name, created: _created } = match
      if (_created) {
        await writeHistory(workspaceId, {
          entity_type: 'company',
          entity_id: id,
          activity_type: 'created',
          title: `Added company: ${name}`,
          related_company_id: id,
        })
      }
      return { id, name, _created }
    },
    onSuccess: ({ name, _created }) => {
      refresh()
      showToast({
        title: _created
          ? t('crm:companies.created', 'Company created')
          : t('crm:companies.linked', 'Linked to existing company "{{name}}"', { name }),
      })
    },
    meta: { failureTitle: t('crm:companies.notCreated', 'The company could not be created') },
  })

  const update = useMutation({
    mutationFn: async ({ id, ...updates }: CompanyChanges & { id: string }) => {
      caller()
      const updated = await ownChange(updateCompany(id, updates))
      await writeHistory(updated.workspace_id, {
        entity_type: 'company',
        entity_id: id,
        activity_type: 'updated',
        title: `Updated company: ${updated.name}`,
        related_company_id: id,
        metadata: { updates },
      })
      return updated
    },
    onSuccess: (updated) => {
      queryClient.setQueryData(companyQuery(workspaceId, updated.id).queryKey, withReadDefaults(updated))
      invalidateCompanyQueries(queryClient)
    },
    // The field that was changed says it.
    meta: { tellsFailure: true },
  })

  const restore = useMutation({
    mutationFn: (ids: string[]) => binCompanies(ids, null),
    onSettled: refresh,
    meta: { failureTitle: t('crm:companies.notRestored', 'The company could not be brought back') },
  })

  const remove = useRemoval({
    lists: { paged: 'companies-paginated', plain: 'companies' },
    remove: async (ids) => {
      caller()
      const now = new Date()
      const gone = await binCompanies(ids, now.toISOString())
      const goneIds = gone.map((company) => company.id)
      const entries =
        ids.length > 1
          ? bulkDeletionEntries('company', goneIds, now)
          : gone.map(({ id, name }) => ({
              entity_type: 'company' as const,
              entity_id: id,
              activity_type: 'deleted' as const,
              title: `Deleted company: ${name || 'Unknown'}`,
              metadata: { deleted_company: { name } },
            }))
      await writeHistory(workspaceId, ...entries)
      return { ids: goneIds, isBulk: ids.length > 1 }
    },
    onRemoved: ({ ids, isBulk }) =>
      showToast({
        title: isBulk
          ? t('crm:companies.deleted', {
              defaultValue_one: '1 company deleted',
              defaultValue_other: '{{count}} companies deleted',
              count: ids.length,
            })
          : t('crm:i18n.companyMovedToTrash', 'Company moved to trash'),
        action: { label: t('common:undo', 'Undo'), onClick: () => restore.mutate(ids) },
      }),
    refresh,
    failureTitle: t('crm:companies.notDeleted', 'Nothing was deleted'),
  })

  return { create, update, remove }
}
