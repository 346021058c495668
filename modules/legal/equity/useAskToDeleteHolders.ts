import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { useDeleteHolders } from './useEquityRecords'

/** Asks, then deletes. Whoever the register still names stays. True once somebody was deleted or was found to stay. */
export function useAskToDeleteHolders() {
  const { t } = useTranslation('equity')
  const remove = useDeleteHolders()
  return async (holders: { id: string; name: string }[]): Promise<boolean> => {
    const [first] = holders
    const isSure = await askToConfirm({
      title:
        holders.length === 1
          ? t('holder.deleteOne', 'Delete {{name}}?', { name: first?.name ?? '' })
          : t('holder.deleteMany', 'Delete {{count}} holders?', { count: holders.length }),
      text: t('holder.deleteText', 'Only holders without shares, grants and entries in the ledger can go.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isSure) return false
    return remove.mutateAsync(holders.map(({ id }) => id)).then(
      () => true,
      () => false,
    )
  }
}
