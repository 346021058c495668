import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import type { ShareGrant, ShareGrantRequest } from '~/shared/sharing/recipients'
import {
  makeRecordingLink,
  type NewRecordingLink,
  recordingLinksQuery,
  recordingSharesQuery,
  shareRecording,
} from './recordingShares'

const nobody: ShareGrant[] = []

/** Who was given a recording, and how to change that. */
export function useRecordingShares(recordingId: string) {
  const { t } = useTranslation('notes')
  const queryClient = useQueryClient()
  const query = recordingSharesQuery(recordingId)
  const { data: grants = nobody } = useQuery(query)
  // The link of an address goes with its share.
  const refresh = () =>
    Promise.all(
      [query, recordingLinksQuery(recordingId)].map(({ queryKey }) => queryClient.invalidateQueries({ queryKey })),
    )
  const removing = useMutation({
    mutationFn: ({ id }: ShareGrant) => deleteRow('notetaker_shares', id),
    onSettled: refresh,
    meta: { failureTitle: t('share.notRemoved', 'The access could not be taken away') },
  })
  return {
    grants,
    busyId: removing.isPending ? removing.variables.id : undefined,
    remove: (grant: ShareGrant) => removing.mutate(grant),
    async give(request: ShareGrantRequest): Promise<void> {
      await shareRecording(recordingId, request)
      await refresh()
    },
  }
}

/** The links to a recording. */
export function useRecordingLinks(recordingId: string) {
  const { t } = useTranslation('notes')
  const queryClient = useQueryClient()
  const query = recordingLinksQuery(recordingId)
  const refresh = () => queryClient.invalidateQueries({ queryKey: query.queryKey })
  const making = useMutation({
    mutationFn: (link: NewRecordingLink) => makeRecordingLink(recordingId, link),
    onSuccess: refresh,
    meta: { failureTitle: t('share.notMade', 'The link could not be created') },
  })
  const switching = useMutation({
    mutationFn: (id: string) => changeRow('notetaker_share_links', id, { is_active: false }),
    onSettled: refresh,
    meta: { failureTitle: t('share.notSwitched', 'The link could not be switched off') },
  })
  return {
    links: useQuery(query),
    make: making.mutateAsync,
    isMaking: making.isPending,
    switchOff: switching.mutate,
    busyId: switching.isPending ? switching.variables : undefined,
  }
}
