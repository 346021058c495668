import { useMutation, useQueryClient } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'

/** Says no to a document that waits for the person's own signature, without opening it. */
export function useDeclineSigning(signerId: string) {
  const { t } = useTranslation('esignature')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async (reason: string) => {
      const { address } = await callFunction('my-signing-token', { signerId })
      const [, link] = /\/p\/sign\/([^/?#]+)/.exec(address) ?? []
      // A proposal is answered where its prices stand.
      if (!link)
        throw Object.assign(new Error(t('declineThere', 'Open this document to decline it')), { code: 'P0001' })
      const finish = `/functions/v1/signer-finish?link=${encodeURIComponent(link)}`
      await callAsVisitor(finish, { action: 'decline', reason })
    },
    onSuccess: async () => {
      showToast({ title: t('memberRequests.declinedDocument', 'You declined to sign this document') })
      await queryClient.invalidateQueries({ queryKey: ['my-signings'] })
    },
    meta: { failureTitle: t('notDeclined', 'The document could not be declined') },
  })
}
