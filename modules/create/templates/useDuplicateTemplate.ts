import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { showToast } from '~/shared/ui/showToast'

/** Copies a template of the workspace with all that belongs to it. The copy is a draft. */
export function useDuplicateTemplate(onDone: (id: string) => void) {
  const { t } = useTranslation('templates')
  const queryClient = useQueryClient()
  const { mutate, isPending } = useMutation({
    mutationFn: async ({ id: design_id, name }: CanvasTemplate) => {
      const wish = { id: crypto.randomUUID(), design_id, name: t('copyOf', '{{name}} (copy)', { name }) }
      await callFunction('save-template', wish)
      return wish.id
    },
    onSuccess: async (id) => {
      await queryClient.invalidateQueries({ queryKey: ['templates'] })
      showToast({ title: t('duplicated', 'Template duplicated') })
      onDone(id)
    },
    meta: { failureTitle: t('notDuplicated', 'The template could not be duplicated') },
  })
  return { duplicate: mutate, isDuplicating: isPending }
}
