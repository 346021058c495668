import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showChanges } from '~/shared/records/cachedRows'
import { useRemoval } from '~/shared/records/useRemoval'
import { showToast } from '~/shared/ui/showToast'
import { nameOfContact, type MailContactChanges } from './mailContacts'
import { addContacts, changeContacts, deleteContacts, groupContacts, type NewMailContact } from './mailContactsData'

const lists = ['mail-contacts', 'mail-contact-groups', 'mail-recipients']

type Change = { ids: string[]; changes: MailContactChanges }

/** Adds, changes and deletes contacts of the address book. */
export function useMailContactChanges() {
  const { t } = useTranslation('addressBook')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const refresh = () => Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const add = useMutation({
    mutationFn: (contacts: NewMailContact[]) => addContacts(workspaceId, contacts),
    onSettled: refresh,
    meta: { failureTitle: t('notAdded', 'The contact could not be added') },
  })
  const save = async ({ ids, changes }: Change) => {
    const putBack = await showChanges(
      queryClient,
      ['mail-contacts'],
      ids.map((id) => ({ ...changes, id })),
    )
    try {
      await changeContacts(ids, changes)
    } catch (error) {
      putBack()
      throw error
    }
  }
  const change = useMutation({
    mutationFn: save,
    onSettled: refresh,
    meta: { failureTitle: t('notChanged', 'The contact could not be changed') },
  })
  /** For a field that says itself what went wrong. */
  const update = useMutation({ mutationFn: save, onSettled: refresh, meta: { tellsFailure: true } })
  const group = useMutation({
    mutationFn: ({ ids, name, isIn }: { ids: string[]; name: string; isIn: boolean }) => groupContacts(ids, name, isIn),
    onSettled: refresh,
    meta: { failureTitle: t('notGrouped', 'The group could not be changed') },
  })
  const remove = useRemoval({
    lists: ['mail-contacts'],
    remove: deleteContacts,
    onRemoved: (gone) =>
      showToast({
        title: t('deleted', {
          defaultValue_one: '{{count}} contact deleted',
          defaultValue_other: '{{count}} contacts deleted',
          count: gone.length,
        }),
        text: gone.length <= 3 ? gone.map(nameOfContact).join(comma()) : undefined,
        action: { label: t('common:undo', 'Undo'), onClick: () => add.mutate(gone) },
      }),
    refresh: () => void refresh(),
    failureTitle: t('common:records.notDeleted', 'Nothing was deleted'),
  })
  return { add, change, update, group, remove, refresh }
}

export type ContactsInChange = ReturnType<typeof useMailContactChanges>
