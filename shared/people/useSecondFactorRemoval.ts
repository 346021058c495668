import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'

/** For people who have lost the phone or the key that signing in asks for. */
export function useSecondFactorRemoval() {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const remove = useMutation({
    mutationFn: (userId: string) => callFunction('remove-second-factor', { userId }),
    meta: { failureTitle: t('security.factorNotRemoved', 'It could not be removed') },
    onSuccess: () => {
      showToast({ title: t('security.factorRemoved', 'Removed') })
      return queryClient.invalidateQueries({ queryKey: ['members-with-second-factor'] })
    },
  })
  return {
    label: t('security.removeFactor', 'Remove second factor'),
    removing: remove.isPending ? remove.variables : undefined,
    askToRemove: async (userId: string, name: string) => {
      const isSure = await askToConfirm({
        title: t('security.removeFactorOf', 'Remove the second factor of {{name}}?', { name }),
        text: t(
          'security.removeFactorText',
          'They then sign in with their password alone. First make sure that it is really they who ask for it.',
        ),
        action: t('security.remove', 'Remove'),
      })
      if (isSure) remove.mutate(userId)
    },
  }
}
