import { useMutation, useQueryClient } from '@tanstack/react-query'
import { NumberFinder, type OwnedNumber } from '~/modules/growth/services/calls/NumberFinder'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { numberLists } from './numbersData'

type Props = { onClose: () => void; onTaken: (numberId: string) => void }

/** Finds a number for the workspace among those that the account holds. */
export function NumberSearch({ onClose, onTaken }: Props) {
  const { t } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const take = useMutation({
    mutationFn: (number: OwnedNumber & { countryCode: string }) =>
      callFunction('telecom-purchase-number', { workspaceId, skipPurchase: true, ...number }),
    onSuccess: async ({ phoneNumber, phoneNumberId, isTestNumber }) => {
      showToast({
        title: isTestNumber
          ? t('phone:platformNumbers.testNumberAddedTitle', 'Test number added!')
          : t('phone:platformNumbers.numberAddedTitle', 'Number added!'),
        text: t('phone:platformNumbers.numberAddedDesc', '{{phoneNumber}} has been added to your workspace.', {
          phoneNumber,
        }),
      })
      const lists = [...numberLists, 'numbers-for-sale']
      await Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      onTaken(phoneNumberId)
    },
    meta: { failureTitle: t('phone:platformNumbers.failedToAddNumber', 'Failed to add number') },
  })
  return (
    <Dialog
      title={t('numbers.search', 'Search numbers')}
      text={t('numbers.searchText', 'See which numbers the provider has, and what they cost')}
      onClose={onClose}
    >
      <NumberFinder
        workspaceId={workspaceId}
        action={t('numbers.take', 'Add')}
        onChoose={(owned, { code }) => take.mutateAsync({ ...owned, countryCode: code }).catch(() => undefined)}
      />
    </Dialog>
  )
}
