import features from 'virtual:features/setup'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { evaluateWorkspaceReadiness } from '~/packages/core/workspace/workspaceReadiness'
import { myMembershipsQuery } from '~/packages/core/workspace/workspacesData'
import { jsonObject } from '~/packages/db/jsonObject'
import { useFeatures } from '~/shared/nav/featureContext'
import type { SetupStep } from '~/shared/nav/feature'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { normalizeSetupChecklistState, type SetupChecklistState } from './setupChecklist'
import { setupProgressQuery, storeSetupState } from './setupData'

/** In the order in which a new workspace needs them. */
export const setupSteps = features.flatMap(({ setup = [] }) => setup).toSorted((a, b) => a.order - b.order)

/** The first steps that this person can take in the workspace, and which are done. */
export function useSetupChecklist() {
  const { t } = useTranslation()
  const { routes } = useFeatures()
  const visibility = useNavVisibility()
  const { mayOpen } = useNavigationSections()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { currentWorkspace, currentMembership, isAdmin } = useCurrentWorkspace()
  const state = normalizeSetupChecklistState(currentMembership?.setup_checklist)
  const progress = useQuery(setupProgressQuery(workspaceId))

  // Its id and address are those of the step, not of an entry that somebody may have switched off.
  const isOpen = ({ id: _id, href: _href, ...guard }: SetupStep) => isNavItemVisible(guard, visibility)
  const isChosen = ({ chosenIn }: SetupStep) => {
    if (!chosenIn) return true
    const chosen = jsonObject(currentWorkspace?.settings[chosenIn.section])[chosenIn.list]
    return Array.isArray(chosen) && chosen.includes(chosenIn.value)
  }
  const checks = setupSteps.map((step, priority) => ({
    id: step.id,
    title: t(step.title.key, step.title.english),
    actionLabel: t('common:home.checklist.open', 'Open'),
    href: step.href,
    priority,
    isRelevant: (done: string[] | undefined) => {
      const page = step.href.replace(/\?.*/, '')
      const isMeant = (isAdmin || step.isPersonal === true) && (!step.after || done?.includes(step.after) === true)
      return isMeant && isOpen(step) && isChosen(step) && routes.some(({ path }) => path === page) && mayOpen(page)
    },
    getStatus: (done: string[] | undefined) =>
      done === undefined
        ? ('unknown' as const)
        : done.includes(step.id)
          ? ('complete' as const)
          : ('incomplete' as const),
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
  // Whoever joins has only themselves to set up.
  const title = isAdmin
    ? t('common:home.checklist.title', 'Set up your workspace')
    : t('common:home.checklist.titleForMembers', 'Your first steps')
  return { title, readiness: evaluateWorkspaceReadiness(checks, progress.data), progress, state, change: change.mutate }
}
