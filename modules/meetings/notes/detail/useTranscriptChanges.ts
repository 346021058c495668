/*
 * Changes a turn or a name in the cached recording first and then sends the same change to the
 * database. The cache is shared by its query key, so what reads the recording under that key shows
 * the change before the answer comes.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'

/** Corrects what was written down. It shows at once, and saves by itself. */
export function useTranscriptChanges(id: string) {
  const { t } = useTranslation('notes')
  const queryClient = useQueryClient()
  const queryKey = ['notetaker-recording', id]
  // A recording that is not cached, or has no speakers, stays as it is.
  const show = (change: (speakers: NonNullable<MeetingRecording['speakers']>) => MeetingRecording['speakers']) =>
    queryClient.setQueryData<MeetingRecording | null>(
      queryKey,
      (now) => now && { ...now, speakers: now.speakers && change(now.speakers) },
    )
  // Runs after success and failure alike. Nothing is rolled back by hand, so this refetch is what
  // removes a change that could not be saved.
  const onSettled = () => queryClient.invalidateQueries({ queryKey })
  const meta = { failureTitle: t('notCorrected', 'The correction could not be saved') }
  const correct = useMutation({
    mutationFn: async ({ turn: p_turn, text: p_text }: { turn: number; text: string }) => {
      await backendClient.rpc('correct_turn', { p_id: id, p_turn, p_text }).throwOnError()
    },
    // The times go along with the old text, since they were made for words that may no longer be
    // there.
    onMutate: ({ turn, text }) =>
      show((speakers) => speakers.map((one, index) => (index === turn ? { ...one, text, times: undefined } : one))),
    onSettled,
    meta,
  })
  const rename = useMutation({
    mutationFn: async ({ speaker: p_speaker, name: p_name }: { speaker: string; name: string }) => {
      await backendClient.rpc('rename_speaker', { p_id: id, p_speaker, p_name }).throwOnError()
    },
    // Matches by name, so each turn with that exact speaker changes at once.
    onMutate: ({ speaker, name }) =>
      show((speakers) => speakers.map((one) => (one.speaker === speaker ? { ...one, speaker: name } : one))),
    onSettled,
    meta,
  })
  return {
    correct: (turn: number, text: string) => correct.mutate({ turn, text }),
    /** Everywhere in this recording. */
    rename: (speaker: string, name: string) => rename.mutate({ speaker, name }),
  }
}
