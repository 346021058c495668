import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { bulkDeletionEntries } from '~/modules/growth/history/history'
import { useCaller } from '~/modules/growth/history/useCaller'
import { useWriteHistory } from '~/modules/growth/history/useWriteHistory'
import { invalidateContactQueries } from '~/modules/growth/services/invalidateContactQueries'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownChange } from '~/shared/live/ownChanges'
import { hideRecords } from '~/shared/records/hideRecords'
import type { Option } from '~/shared/ui/options'
import { showToast } from '~/shared/ui/showToast'
import { contactQuery, deleteContacts, insertContact, updateContact, type ContactChanges } from './contactsData'

/** A company that is not there yet is made along. */
type NewContact = ContactChanges & { company: Option | null }

const lists = { paged: 'contacts-paginated', plain: 'contacts' }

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
        title: `Added contact: ${created.first_name ?? ''} ${created.last_name ?? ''}`.trim(),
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
        title: `Updated contact: ${updated.first_name ?? ''} ${updated.last_name ?? ''}`.trim(),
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

  const remove = useMutation({
    mutationFn: async (ids: string[]) => {
      const { workspaceId: workspace_id } = caller()
      const gone = await deleteContacts(ids)
      const [first] = gone
      if (ids.length > 1) {
        const goneIds = gone.map((contact) => contact.id)
        await writeHistory(workspace_id, ...bulkDeletionEntries('contact', goneIds, new Date()))
      } else {
        const { id, ...deleted_contact } = first
        const name = `${first.first_name ?? ''} ${first.last_name ?? ''}`.trim() || 'Unknown'
        await writeHistory(workspace_id, {
          entity_type: 'contact',
          entity_id: id,
          activity_type: 'deleted',
          title: `Deleted contact: ${name}`,
          metadata: { deleted_contact },
        })
      }
      return gone.length
    },
    onMutate: (ids) => hideRecords(queryClient, lists, workspaceId, ids),
    onError: (_error, _ids, putBack) => putBack?.(),
    onSuccess: (count) => {
      const title = t('contacts.deleted', {
        defaultValue_one: 'Contact deleted',
        defaultValue_other: '{{count}} contacts deleted',
        count,
      })
      showToast({ title })
    },
    onSettled: () =>
      invalidateContactQueries(queryClient, workspaceId, {
        includeDashboard: true,
        includeAudit: true,
        includeTrash: true,
      }),
    meta: { failureTitle: t('contacts.notDeleted', 'Nothing was deleted') },
  })

  return { create, update, remove }
}
