import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { regenerateSystemTemplates, seedSystemTemplates } from '~/shared/documents/systemTemplatesData'
import { showToast } from '~/shared/ui/showToast'

/** Makes the built-in templates of a workspace, and makes them anew in another style. */
export function useTemplateActions(workspaceId: string, styleId: string) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const refresh = () =>
    Promise.all(['proposal-templates', 'workspaces'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const tellFailure = (error: Error) =>
    showToast({
      kind: 'error',
      title: t('i18n.failedToGenerateDocuments', 'Failed to generate documents'),
      text: reasonOf(error),
    })
  const generate = useMutation({
    mutationFn: async () => {
      const count = await seedSystemTemplates({ workspaceId, templateSetId: styleId })
      await backendClient.rpc('set_missing_default_templates', { p_workspace_id: workspaceId }).throwOnError()
      return count
    },
    meta: { tellsFailure: true },
    onSuccess: (count) =>
      showToast({
        title:
          count > 0
            ? t('i18n.documentsGenerated', '{{count}} branded documents generated', { count })
            : t('i18n.documentsAlreadyGenerated', 'All documents for this style already exist'),
      }),
    onError: tellFailure,
    onSettled: refresh,
  })
  const changeStyle = useMutation({
    mutationFn: (nextId: string) => regenerateSystemTemplates(workspaceId, nextId),
    meta: { tellsFailure: true },
    onError: tellFailure,
    onSettled: refresh,
  })
  return { generate, changeStyle }
}
