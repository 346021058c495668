import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { createTemplate, type NewTemplate } from './createTemplate'

/** The next try takes away what was said of the last one. */
const failureId = 'template-not-stored'

/** Makes a template. Where its pages could not be stored they stay here, and "Try again" stores them. */
export function useCreateTemplate(onCreated: (id: string) => void) {
  const { t } = useTranslation('templates')
  const queryClient = useQueryClient()
  const { mutate, isPending } = useMutation({
    mutationFn: createTemplate,
    onSuccess: (_answer, { id }) => {
      closeToast(failureId)
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
      showToast({ title: t('i18n.templateCreated', 'Template created') })
      onCreated(id)
    },
    onError: (_error, template) =>
      showToast({
        id: failureId,
        kind: 'error',
        title: t('notStored', 'The template could not be saved'),
        text: t('notStoredText', 'Its pages are still here.'),
        action: { label: t('common:tryAgain', 'Try again'), onClick: () => create(template) },
      }),
    meta: { tellsFailure: true },
  })
  const create = (template: NewTemplate) => mutate(template)
  return { create, isCreating: isPending }
}
