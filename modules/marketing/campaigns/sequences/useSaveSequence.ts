/*
 * Wraps saving and pausing as mutations and gives the builder plain yes or no answers. After
 * either succeeds, the queries about sequences and enrollments are refreshed.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Sequence, SequenceStatus } from './sequences'
import { pauseSequence, saveSequence, sequenceQueries } from './sequencesData'

/** Stores a sequence in a state, and stops one. Each answers whether it was done. */
export function useSaveSequence(id: string) {
  const { t } = useTranslation('sequences')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Returning the promise keeps a mutation pending until the refresh has ended, so whoever awaits
  // a save finds the new data before dropping the draft.
  const onSuccess = () =>
    Promise.all(sequenceQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const save = useMutation({
    mutationFn: (wanted: { sequence: Sequence; revision: number; status: SequenceStatus }) =>
      saveSequence({ id, workspaceId, ...wanted }),
    onSuccess,
    meta: { failureTitle: t('notSaved', 'The sequence could not be saved') },
  })
  const pause = useMutation({
    mutationFn: () => pauseSequence(id),
    onSuccess,
    meta: { failureTitle: t('notPaused', 'The sequence could not be paused') },
  })
  // Turns a rejection into false. Callers need no catch, but they must look at the answer before
  // going on.
  const done = (work: Promise<unknown>) =>
    work.then(
      () => true,
      () => false,
    )
  return {
    isSaving: save.isPending,
    save: (...wanted: Parameters<typeof save.mutateAsync>) => done(save.mutateAsync(...wanted)),
    pause: () => done(pause.mutateAsync()),
  }
}
