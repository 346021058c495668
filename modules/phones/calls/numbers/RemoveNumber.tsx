/*
 * Asks for confirmation, removes one number through a backend call and then refreshes what showed
 * it. The click handler waits for the answer and starts the mutation only on a yes; the mutation's
 * pending state in turn drives the button's spinner. The wording of the question depends on the
 * provider, since an external number stays with its holder while another goes on being billed.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { backendClient } from '~/packages/db/backendClient'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { type ManagedNumber, numberLists } from './numbersData'

/** Takes a number out of the workspace, after saying what goes on to cost money. */
export function RemoveNumber({ number, onRemoved }: { number: ManagedNumber; onRemoved: () => void }) {
  const { t } = useTranslation('phone')
  const queryClient = useQueryClient()
  const { id, phone_number, provider } = number
  const remove = useMutation({
    // throwOnError makes a refusal by the backend reject the mutation. Without it onSuccess could
    // announce a removal that never happened.
    mutationFn: async () => backendClient.rpc('remove_phone_number', { p_phone_number_id: id }).throwOnError(),
    onSuccess: async () => {
      // The parent is told first, before the wait below, so it need not hold on to the number
      // while the lists are fetched again.
      onRemoved()
      showToast({ title: t('phoneConfig.numberRemoved', 'Phone number removed') })
      // A key of one element matches by prefix, so 'managed-numbers' also reaches
      // ['managed-numbers', workspaceId].
      await Promise.all(numberLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
    meta: { failureTitle: t('phoneConfig.removeFailed', 'Failed to remove phone number') },
  })
  const askToRemove = async () => {
    const isSure = await askToConfirm({
      title: t('platformNumbers.removeTitle', 'Remove {{number}}?', { number: formatPhoneForDisplay(phone_number) }),
      text:
        provider === 'external'
          ? t('phoneConfig.removeOwn', 'It stays yours. Its calls no longer come here.')
          : t('phoneConfig.removeBought', 'It stays with the provider, and is billed, until it is released there.'),
      action: t('common:remove', 'Remove'),
    })
    if (isSure) remove.mutate()
  }
  return (
    <div>
      <Button icon={Trash2} loading={remove.isPending} onClick={askToRemove}>
        {t('phoneConfig.remove', 'Remove number')}
      </Button>
    </div>
  )
}
