import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { evaluateWorkspaceReadiness } from '~/packages/core/workspace/workspaceReadiness'
import { myMembershipsQuery } from '~/packages/core/workspace/workspacesData'
import { useFeatures } from '~/shared/nav/featureContext'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { normalizeSetupChecklistState, setupSteps, type SetupChecklistState } from './setupChecklist'
import { setupProgressQuery, storeSetupState } from './setupData'

/** The first steps that this person can take in the workspace, and which are done. */
export function useSetupChecklist() {
  const { t } = useTranslation()
  const { routes } = useFeatures()
  const visibility = useNavVisibility()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { currentMembership } = useCurrentWorkspace()
  const state = normalizeSetupChecklistState(currentMembership?.setup_checklist)
  const progress = useQuery(setupProgressQuery(workspaceId))

  const checks = setupSteps.map(({ id, title, href, guard }, priority) => ({
    id,
    title: t(title.key, title.english),
    actionLabel: t('help:checklist.open', 'Open'),
    href,
    priority,
    isRelevant: () =>
      isNavItemVisible(guard, visibility) && routes.some(({ path }) => path === href.replace(/\?.*/, '')),
    getStatus: (done: string[] | undefined) =>
      done === undefined ? ('unknown' as const) : done.includes(id) ? ('complete' as const) : ('incomplete' as const),
  }))

  const { queryKey } = myMembershipsQuery(userId)
  const change = useMutation({
    mutationFn: (part: Partial<SetupChecklistState>) =>
      storeSetupState(currentMembership?.id ?? '', { ...state, ...part }),
    onMutate: (part) => {
      const before = queryClient.getQueryData(queryKey)
      queryClient.setQueryData(queryKey, (rows) =>
        rows?.map((row) =>
          row.id === currentMembership?.id ? { ...row, setup_checklist: { ...state, ...part } } : row,
        ),
      )
      return before
    },
    onError: (_error, _part, before) => queryClient.setQueryData(queryKey, before),
  })
  return { readiness: evaluateWorkspaceReadiness(checks, progress.data), progress, state, change: change.mutate }
}
