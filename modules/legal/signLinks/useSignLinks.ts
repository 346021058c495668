import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { changeSignLink, fetchSignLink, saveSignLink, signLinkFolder, signLinkQueries } from './signLinksData'

/** What one does with links; every list of them follows. */
export function useSignLinks() {
  const { t } = useTranslation('esignature')
  const queryClient = useQueryClient()
  /** How much of the document is ready, from 0 to 1. */
  const [progress, setProgress] = useState<number>()
  const refresh = () => Promise.all(signLinkQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))

  /** Makes the document that visitors see, and freezes it. Whoever is reading the one before signs that. */
  const publish = useMutation({
    mutationFn: async (id: string) => {
      if (!id) throw new Error('No SignLink ID')
      setProgress(0)
      const link = await fetchSignLink(id)
      const { layOutDocument } = await import('~/modules/legal/signing/sending/prepareDocument')
      const ready = await layOutDocument({ ...link, folder: signLinkFolder(link) }, (share) =>
        setProgress(Math.round(share * 20) / 20),
      )
      if (ready) await saveSignLink(link, ready)
      return (await callFunction('powerform-publish', { id })).accessLink
    },
    onSuccess: () => showToast({ title: t('signLinkPublished', 'Published. The link opens for everybody') }),
    onError: (error) => console.error('Publish mutation error:', error),
    onSettled: () => {
      setProgress(undefined)
      return refresh()
    },
    meta: { failureTitle: t('signLinkNotPublished', 'The SignLink could not be published') },
  })
  const unpublish = useMutation({
    mutationFn: (id: string) => changeSignLink(id, { status: 'draft' }),
    onSuccess: () => showToast({ title: t('signLinkTakenBack', 'Unpublished. Nobody can open the link') }),
    onError: (error) => console.error('Unpublish mutation error:', error),
    onSettled: refresh,
    meta: { failureTitle: t('signLinkNotTakenBack', 'The SignLink could not be unpublished') },
  })
  const archive = useMutation({
    mutationFn: (id: string) => changeSignLink(id, { status: 'archived' }),
    onSuccess: (_, id) =>
      showToast({
        title: t('signLinkArchived', 'Archived'),
        action: { label: t('common:undo', 'Undo'), onClick: () => restore.mutate(id) },
      }),
    onSettled: refresh,
    meta: { failureTitle: t('signLinkNotArchived', 'The SignLink could not be archived') },
  })
  const restore = useMutation({
    mutationFn: (id: string) => changeSignLink(id, { status: 'draft' }),
    onSettled: refresh,
  })
  return { publish, progress, unpublish, archive, refresh }
}
