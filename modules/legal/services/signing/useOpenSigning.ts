import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'

/** Opens the page on which a signed-in person signs what waits for them. */
export function useOpenSigning() {
  const { t } = useTranslation('common')
  const { mutate, isPending, variables } = useMutation({
    mutationFn: async ({ signerId, tab }: { signerId: string; tab: Window | null }) => {
      try {
        const { address } = await callFunction('my-signing-token', { signerId })
        if (tab) tab.location.href = address
        else window.location.assign(address)
      } catch (error) {
        tab?.close()
        throw error
      }
    },
    meta: { failureTitle: t('signature.notOpened', 'The document could not be opened') },
  })
  return {
    // A tab that opens after waiting would be blocked.
    open: (signerId: string) => mutate({ signerId, tab: window.open('', '_blank') }),
    opening: isPending ? variables.signerId : undefined,
  }
}
