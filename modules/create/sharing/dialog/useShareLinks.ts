import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { logSharing } from '~/modules/create/services/logEditorAuditEvent'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { linkSecretQuery, setLinkPassword } from '~/shared/sharing/linkSecret'
import { showToast } from '~/shared/ui/showToast'
import {
  changeLink,
  publishDesign,
  shareLinksQuery,
  unpublishDesign,
  type NewLink,
  type ShareLink,
} from './shareLinksData'

export type SharedDesignRecord = { id: string; name: string }

/** The links of a design, and how to make, change and end them. */
export function useShareLinks(design: SharedDesignRecord) {
  const { id } = design
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const query = shareLinksQuery(id)
  const refresh = () => queryClient.invalidateQueries({ queryKey: query.queryKey })
  const [newId, setNewId] = useState(() => crypto.randomUUID())

  const publishing = useMutation({
    meta: { failureTitle: t('sharePublish.publishFailed', 'Publish failed') },
    mutationFn: (link: NewLink) => publishDesign(id, workspaceId, link),
    onSuccess: async (secret, link) => {
      logSharing('share_link', link.id, design)
      queryClient.setQueryData(linkSecretQuery('design', link.id).queryKey, secret)
      await refresh()
      showToast({
        title: t('sharePublish.previewLinkCreated', 'Preview link created!'),
        text: t('sharePublish.linkReadyToShare', 'Your link is ready to share.'),
      })
    },
  })
  const unpublishing = useMutation({
    meta: { failureTitle: t('sharePublish.unpublishFailed', 'Unpublish failed') },
    mutationFn: unpublishDesign,
    onSuccess: async () => {
      await refresh()
      showToast({ title: t('sharePublish.previewLinkRemoved', 'Preview link removed') })
    },
  })
  const reopening = useMutation({
    meta: { failureTitle: t('links.notSwitchedOn', 'The link could not be switched on') },
    // Its last day stays, unless that has passed.
    mutationFn: ({ id: linkId, expires_at }: Pick<ShareLink, 'id' | 'expires_at'>) =>
      changeLink(linkId, {
        is_active: true,
        expires_at: expires_at && new Date(expires_at) > new Date() ? expires_at : null,
      }),
    onSuccess: refresh,
  })
  const locking = useMutation({
    meta: { failureTitle: t('links.notLocked', 'The password could not be changed') },
    mutationFn: (link: { id: string; password: string }) => setLinkPassword('design', link.id, link.password),
    onSuccess: refresh,
  })
  return {
    links: useQuery(query),
    publishShareLink: publishing.mutateAsync,
    /** A link without a password, a name or an end. */
    async publishPlainLink() {
      const secret = await publishing.mutateAsync({ id: newId, name: '', password: '', expires_at: null })
      // Once that link is switched off, its address stays closed.
      setNewId(crypto.randomUUID())
      return secret
    },
    isPublishing: publishing.isPending,
    unpublishShareLink: unpublishing.mutate,
    reopen: reopening.mutate,
    setPassword: locking.mutateAsync,
    isLocking: locking.isPending,
    busyId: unpublishing.isPending ? unpublishing.variables : reopening.isPending ? reopening.variables.id : undefined,
  }
}
