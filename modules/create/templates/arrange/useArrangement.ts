import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { startMemberPreview } from '~/modules/brand/services/memberPreview'
import type { TemplateHomeConfig } from '~/modules/create/templates/home/homeConfig'
import { publicHomeQuery } from '~/modules/create/templates/home/homeConfigData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { discardArrangedHome, keepArrangedParts, publishArrangedHome } from './arrangedHome'

type Stored = { config: TemplateHomeConfig; isDraft: boolean }

/** What somebody changes about the first view. Each change is kept at once, in the draft that all who arrange it share, until somebody publishes that. */
export function useArrangement(workspaceId: string, stored: Stored) {
  const { t } = useTranslation('studio')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { isAdmin } = useUserRole()
  const { currentWorkspace } = useCurrentWorkspace()
  const [config, setConfig] = useState(stored.config)
  const [isChanged, setChanged] = useState(stored.isDraft)
  // One after the other, so that the last change stays.
  const scope = { id: `arrange templates of ${workspaceId}` }
  const mutationKey = [scope.id]
  const leave = () => void navigate('/create/templates', { replace: true })
  const keep = useMutation({
    scope,
    mutationKey,
    mutationFn: (parts: Partial<TemplateHomeConfig>) => keepArrangedParts(workspaceId, parts, stored.config),
    onSuccess: (kept) => {
      // While more is on its way the page knows better.
      if (queryClient.isMutating({ mutationKey }) > 1) return
      // Nothing is drawn anew under somebody who is moving a part, unless a colleague has changed something.
      setConfig((now) => (JSON.stringify(now) === JSON.stringify(kept) ? now : kept))
    },
    meta: { failureTitle: t('arrange.notKept', 'Your changes could not be saved') },
  })
  const publish = useMutation({
    scope,
    mutationFn: () => publishArrangedHome(workspaceId, config),
    onSuccess: (published) => {
      queryClient.setQueryData(publicHomeQuery(workspaceId).queryKey, published)
      showToast({
        title: t('arrange.published', 'Everybody sees the templates like this now'),
        action:
          isAdmin && currentWorkspace
            ? {
                label: t('arrange.asMember', 'See it as a colleague'),
                onClick: () => startMemberPreview(currentWorkspace, { address: '/create/templates' }),
              }
            : undefined,
      })
      leave()
    },
    meta: { failureTitle: t('arrange.notPublished', 'The page could not be published') },
  })
  const discard = useMutation({
    scope,
    mutationFn: () => discardArrangedHome(workspaceId),
    onSuccess: leave,
    meta: { failureTitle: t('arrange.notKept', 'Your changes could not be saved') },
  })
  return {
    config,
    change: (next: Partial<TemplateHomeConfig>) => {
      setConfig((now) => ({ ...now, ...next }))
      setChanged(true)
      keep.mutate(next)
    },
    isPublishing: publish.isPending,
    publish: () => publish.mutate(),
    cancel: async () => {
      if (!isChanged) return leave()
      const isSure = await askToConfirm({
        title: t('arrange.discard', 'Discard your changes?'),
        text: t('arrange.discardText', 'The page stays as everybody sees it now.'),
        action: t('arrange.discardAct', 'Discard changes'),
      })
      if (!isSure) return undefined
      return discard.mutate()
    },
  }
}

export type Arrangement = ReturnType<typeof useArrangement>
