import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { showToast } from '~/shared/ui/showToast'

export type WorkRequest = Database['public']['Tables']['hub_work_requests']['Row']

export const requestLists = [
  'work-requests',
  'request-details',
  'project-requests',
  'my-requests',
  'my-requests-to-approve',
]

/** Asking for work, and everything that becomes of it. */
export function useRequestChanges() {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { members } = useWorkspaceMembers()
  const changes = useRecordChanges<WorkRequest>({
    kind: 'request',
    table: 'hub_work_requests',
    lists: requestLists,
    nameOf: ({ title }) => title,
    words: {
      notCreated: t('requests.notSent', 'The request could not be sent'),
      deleted: () => t('requests.deleted', 'Request deleted'),
    },
  })
  /** Only what nobody has taken yet; else it says who was quicker. */
  const accept = useMutation({
    mutationFn: async (id: string) => {
      const { data } = await backendClient.rpc('accept_request', { p_request_id: id }).throwOnError()
      return data
    },
    onSuccess: ({ status, assigned_to, title }) => {
      if (status === 'accepted' && assigned_to === userId) return
      const name = members.find(({ user_id }) => user_id === assigned_to)?.display_name
      showToast({
        kind: 'info',
        title:
          status === 'new'
            ? t('requests.waitsFirst', 'This request waits for an approval')
            : t('requests.taken', '{{name}} already has this request', { name: name ?? t('somebody', 'Somebody') }),
        text: title,
      })
    },
    onSettled: () => {
      for (const list of requestLists) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('requests.notAccepted', 'The request could not be accepted') },
  })
  return { ...changes, accept }
}
