import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** A change to signatures, after which every list of them is read anew. */
export function useSignatureChange<Input>(change: (input: Input) => Promise<unknown>) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: change,
    meta: { failureTitle: t('signatures.notSaved', 'The signature could not be saved') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['mail-signatures'] }),
  })
}
