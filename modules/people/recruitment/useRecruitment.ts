import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'
import type { Candidate } from './recruitment'

type Tables = Database['public']['Tables']
type New<Table extends keyof Tables> = Omit<Tables[Table]['Insert'], 'workspace_id'> & { id: string }

/** Making, changing and deleting the ads of jobs. The database writes what the log says of it. */
export function useJobChanges() {
  const { t } = useTranslation('recruitment')
  const refresh = useTableRefresh()
  const caller = useCaller()
  const save = useMutation({
    mutationFn: async (job: New<'job_requisitions'>) => {
      const row = { ...job, workspace_id: caller().workspaceId }
      requireChanged((await backendClient.from('job_requisitions').upsert(row).select('id').throwOnError()).data)
    },
    onSuccess: () => refresh('job_requisitions', 'recruitment_pipeline_stages'),
    meta: { failureTitle: t('job.notSaved', 'Failed to update') },
  })
  const change = useMutation({
    mutationFn: ({ id, ...changes }: { id: string } & Tables['job_requisitions']['Update']) =>
      changeRow('job_requisitions', id, changes),
    onSuccess: () => refresh('job_requisitions'),
    meta: { failureTitle: t('job.notSaved', 'Failed to update') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('job_requisitions', id),
    onSuccess: async () => {
      showToast({ title: t('job.deleted', 'Job ad deleted') })
      await refresh('job_requisitions', 'candidates')
    },
    meta: { failureTitle: t('job.notDeleted', 'Failed to delete') },
  })
  return { save, change, remove }
}

/** What a candidate reads who is turned down. */
export type RejectionMail = { subject: string; text: string }
type Change = { id: string; changes: Tables['candidates']['Update']; mail?: RejectionMail }

export function useCandidateChanges() {
  const { t } = useTranslation('recruitment')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const caller = useCaller()
  const add = useMutation({
    mutationFn: async (candidate: New<'candidates'>) => {
      const row = { ...candidate, workspace_id: caller().workspaceId }
      requireChanged((await backendClient.from('candidates').upsert(row).select('id').throwOnError()).data)
    },
    onSuccess: async () => {
      showToast({ title: t('candidate.added', 'Candidate added') })
      await refresh('candidates', 'job_requisitions')
    },
    meta: { failureTitle: t('candidate.notAdded', 'Failed to add candidate') },
  })
  /** Shows at once on the board, and is put back if the backend refuses. */
  const change = useMutation({
    mutationFn: async ({ id, changes, mail }: Change) => {
      if (mail) await callFunction('reject-candidate', { candidateId: id, reason: changes.rejection_reason, mail })
      else await changeRow('candidates', id, changes)
    },
    onMutate: ({ id, changes }) => {
      for (const queryKey of [['candidates'], ['candidate', id]]) {
        void queryClient.cancelQueries({ queryKey })
        queryClient.setQueriesData<Candidate[]>({ queryKey }, (rows) =>
          rows?.map((row) => (row.id === id ? ({ ...row, ...changes } as Candidate) : row)),
        )
      }
    },
    onSettled: () => refresh('candidates'),
    meta: { failureTitle: t('candidate.notChanged', 'Failed to update candidate') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('candidates', id),
    onSuccess: () => refresh('candidates', 'job_requisitions'),
    meta: { failureTitle: t('job.notDeleted', 'Failed to delete') },
  })
  return { add, change, remove }
}
