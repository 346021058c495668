import { useMutation } from '@tanstack/react-query'
import { type ComingTab, openLater } from '~/packages/core/hosts/openLater'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'

/** Opens the page on which a signed-in person signs what waits for them. */
export function useOpenSigning() {
  const { t } = useTranslation('common')
  const { mutate, isPending, variables } = useMutation({
    mutationFn: async ({ signerId, tab }: { signerId: string; tab: ComingTab }) => {
      try {
        const { address } = await callFunction('my-signing-token', { signerId })
        if (!tab.lead(address)) window.location.assign(address)
      } catch (error) {
        tab.close()
        throw error
      }
    },
    meta: { failureTitle: t('signature.notOpened', 'The document could not be opened') },
  })
  return {
    // A tab that opens after waiting would be blocked.
    open: (signerId: string) => mutate({ signerId, tab: openLater() }),
    opening: isPending ? variables.signerId : undefined,
  }
}
