import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { bulkDeletionEntries, type HistoryEntry } from '~/modules/growth/history/history'
import { useCaller } from '~/modules/growth/history/useCaller'
import { useWriteHistory } from '~/modules/growth/history/useWriteHistory'
import { invalidateContactQueries } from '~/modules/growth/services/invalidateContactQueries'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownChange } from '~/shared/live/ownChanges'
import { useRemoval } from '~/shared/records/useRemoval'
import type { Option } from '~/shared/ui/options'
import { showToast } from '~/shared/ui/showToast'
import {
  contactQuery,
  deleteContacts,
  insertContact,
  updateContact,
  type ContactChanges,
  type GoneContact,
} from './contactsData'

/** A company that is not there yet is made along. */
type NewContact = ContactChanges & { company: Option | null }

/** Making, changing and deleting contacts, each with its line in the history. */
export function useContactChanges() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const writeHistory = useWriteHistory()
  const workspaceId = useWorkspaceId()

  const create = useMutation({
    mutationFn: async ({ company, ...contact }: NewContact) => {
      const { workspaceId: workspace_id, userId } = caller()
      const company_id = await pickedCompanyId(company, { workspaceId: workspace_id, userId })
      const row = { first_name: '', lead_status: 'new', tags: [], ...contact, company_id, workspace_id }
      const created = await ownChange(insertContact({ id: crypto.randomUUID(), ...row }))
      await writeHistory(workspace_id, {
        entity_type: 'contact',
        entity_id: created.id,
        activity_type: 'created',
        title: `Added contact: ${fullName(created)}`.trim(),
        related_contact_id: created.id,
      })
      return created
    },
    onSuccess: () => invalidateContactQueries(queryClient, workspaceId, { includeDashboard: true, includeAudit: true }),
    meta: { failureTitle: t('contacts.notCreated', 'The contact could not be created') },
  })

  const update = useMutation({
    mutationFn: async ({ id, ...changes }: ContactChanges & { id: string }) => {
      caller()
      const updated = await ownChange(updateContact(id, changes))
      await writeHistory(updated.workspace_id, {
        entity_type: 'contact',
        entity_id: id,
        activity_type: 'updated',
        title: `Updated contact: ${fullName(updated)}`.trim(),
        related_contact_id: id,
        metadata: { updates: changes },
      })
      return updated
    },
    onSuccess: (updated) => {
      const { queryKey } = contactQuery(workspaceId, updated.id)
      queryClient.setQueryData(queryKey, (before) => before && { ...before, ...updated })
      invalidateContactQueries(queryClient, workspaceId, { includeAudit: true })
    },
    // The field that was changed says it.
    meta: { tellsFailure: true },
  })

  const remove = useRemoval({
    lists: { paged: 'contacts-paginated', plain: 'contacts' },
    remove: async (ids) => {
      const { workspaceId: workspace_id } = caller()
      const gone = await deleteContacts(ids)
      await writeHistory(workspace_id, ...deletionEntries(gone, ids.length > 1))
      return gone.length
    },
    onRemoved: (count) =>
      showToast({
        title: t('contacts.deleted', {
          defaultValue_one: 'Contact deleted',
          defaultValue_other: '{{count}} contacts deleted',
          count,
        }),
      }),
    refresh: () =>
      invalidateContactQueries(queryClient, workspaceId, {
        includeDashboard: true,
        includeAudit: true,
        includeTrash: true,
      }),
    failureTitle: t('contacts.notDeleted', 'Nothing was deleted'),
  })

  return { create, update, remove }
}

function deletionEntries(gone: GoneContact[], isBulk: boolean): HistoryEntry[] {
  if (isBulk) {
    const ids = gone.map((contact) => contact.id)
    return bulkDeletionEntries('contact', ids, new Date())
  }
  return gone.map(({ id, ...deleted_contact }) => ({
    entity_type: 'contact',
    entity_id: id,
    activity_type: 'deleted',
    title: `Deleted contact: ${fullName(deleted_contact) || 'Unknown'}`,
    metadata: { deleted_contact },
  }))
}

const fullName = ({ first_name, last_name }: Pick<GoneContact, 'first_name' | 'last_name'>) =>
  `${first_name ?? ''} ${last_name ?? ''}`.trim()
