/*
 * Holds the changes an operator can make to a function, each as a mutation hook. They follow one
 * path: call the backend with an action, show a toast where there is something to tell, then mark
 * the affected lists as old. The success handlers return the refresh, so a mutation stays pending
 * until the lists in view have loaded again. Each one also carries a translated failure title in
 * its meta.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'

/**
 * The first part of the query keys. Invalidation matches by prefix, so "edge-function-versions"
 * also reaches the comparisons of two versions stored beneath it.
 */
const lists = {
  registry: 'edge-function-registry',
  versions: 'edge-function-versions',
  audit: 'edge-function-audit',
  risks: 'edge-function-risks',
  approvals: 'edge-function-approvals',
}

/** Marks lists as old. */
function useRefresh() {
  const queryClient = useQueryClient()
  // Queries in use load again at once, the others when they are next needed. The promise settles
  // when those loads are done.
  return (...names: (keyof typeof lists)[]) =>
    Promise.all(names.map((name) => queryClient.invalidateQueries({ queryKey: [lists[name]] })))
}

export function useDeprecateEdgeFunction() {
  const { t } = useTranslation('rollout')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: ({ functionSlug, reason }: { functionSlug: string; reason: string }) =>
      callFunction('edge-function-archive', {
        action: 'move-to-deprecated',
        function_slug: functionSlug,
        deprecated_reason: reason,
      }),
    meta: { failureTitle: t('functions.notRetired', 'Could not deprecate function') },
    // Shows no toast on success, unlike the other hooks here.
    onSuccess: () => refresh('registry', 'risks', 'audit'),
  })
}

export function useRestoreEdgeFunction() {
  const { t } = useTranslation('rollout')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: (functionSlug: string) =>
      callFunction('edge-function-archive', { action: 'restore-from-deprecated', function_slug: functionSlug }),
    meta: { failureTitle: t('functions.notRestored', 'The function could not be restored') },
    // The second argument is what the mutation was called with, here the slug itself, which serves
    // as the name in the toast.
    onSuccess: (_, name) => {
      showToast({ title: t('functions.restored', '{{name}} is running again', { name }) })
      return refresh('registry', 'audit')
    },
  })
}

export function useRollbackEdgeFunction() {
  const { t } = useTranslation('rollout')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: ({ functionSlug, versionNumber }: { functionSlug: string; versionNumber: number }) =>
      callFunction('edge-function-archive', {
        action: 'rollback',
        function_slug: functionSlug,
        version_number: versionNumber,
      }),
    meta: { failureTitle: t('functions.notRolledBack', 'The function could not be rolled back') },
    // Success does not yet mean that the version runs. When the answer says it waits, another
    // operator has to approve first, and the toast says where. The version number comes from the
    // call, not from the answer.
    onSuccess: ({ waits }, { versionNumber: version }) => {
      showToast(
        waits
          ? {
              kind: 'info',
              title: t('functions.waits', 'Another operator has to approve this'),
              text: t('functions.waitsWhere', 'You find it under Functions › Approvals.'),
            }
          : { title: t('functions.runs', 'Version {{version}} is now running', { version }) },
      )
      // The same lists are refreshed in both cases, so a rollback that waits shows up among the
      // approvals and one that ran shows up in the versions.
      return refresh('versions', 'registry', 'audit', 'approvals')
    },
  })
}

/** Checks one function at once. */
export function useRunHealthCheck() {
  const { t } = useTranslation('rollout')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: (functionSlug: string) =>
      callFunction('edge-function-health-check', { action: 'run-single', function_slug: functionSlug }, 'health'),
    meta: { failureTitle: t('functions.notChecked', 'The function could not be checked') },
    // A check that finds a broken function is still a successful mutation, so the bad news is told
    // here. Any status other than "healthy" counts as failing; the failure title above is for a
    // check that could not be carried out.
    onSuccess: ({ status, message, function_slug: name }) => {
      showToast(
        status === 'healthy'
          ? { title: t('functions.works', '{{name}} works', { name }) }
          : { kind: 'error', title: t('functions.fails', '{{name}} fails', { name }), text: message ?? undefined },
      )
      return refresh('registry', 'risks', 'audit')
    },
  })
}

/**
 * Takes the id of the approval, not the slug of the function.
 */
export function useApproveDeployment() {
  const { t } = useTranslation('rollout')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: (approval_id: string) =>
      callFunction('edge-function-deploy-from-archive', { action: 'approve', approval_id }),
    meta: { failureTitle: t('functions.notApproved', 'The function could not be approved') },
    onSuccess: () => {
      showToast({ title: t('functions.approved', 'Approved. That version is now running') })
      // Approving puts the version live, so the registry and the versions change along with the
      // approvals.
      return refresh('approvals', 'audit', 'registry', 'versions')
    },
  })
}
