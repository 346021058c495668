import { useQuery } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useDependencyNames } from '~/modules/legal/services/useDependencyNames'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { classList } from './equity'
import { classUsesQuery, type ShareClass } from './equityData'
import { useShareClassChanges } from './useEquityRecords'

/** Deletes a share class that nothing hangs on, and otherwise names what does. */
export function RemoveClass({ shareClass, onClose }: { shareClass: ShareClass; onClose: () => void }) {
  const { t, i18n } = useTranslation('equity')
  const navigate = useNavigate()
  const nameOf = useDependencyNames()
  const { remove } = useShareClassChanges()
  const { data: uses, isFetching, isError } = useQuery({ ...classUsesQuery(shareClass.id), staleTime: 0 })
  const isFree = !isFetching && uses?.length === 0
  const onlyPools = uses?.every(({ relation }) => relation === 'equity_plans')
  const text = isFetching
    ? t('class.looking', 'Looking for what depends on it…')
    : isError || !uses
      ? t('class.unknown', 'What depends on this share class is unknown at the moment, so it stays. Try again later.')
      : isFree
        ? t('class.unused', 'No shares, grants or pools depend on it. It cannot be brought back.')
        : onlyPools
          ? t('class.hasPlans', 'This share class has associated stock plans. Delete the plans first.')
          : t('class.hasShares', 'This share class has associated grants or issued shares.')
  return (
    <Dialog
      size="sm"
      title={
        isFetching || isFree
          ? t('holder.deleteOne', 'Delete {{name}}?', { name: shareClass.class_name })
          : t('class.cannotDelete', 'Cannot delete')
      }
      text={text}
      action={
        isFree
          ? {
              label: t('common:delete', 'Delete'),
              danger: true,
              loading: remove.isPending,
              onClick: () => remove.mutate([shareClass.id], { onSuccess: () => void navigate(classList.href) }),
            }
          : undefined
      }
      onClose={onClose}
    >
      {!isFetching && uses && uses.length > 0 && (
        <ul className="divide-y text-sm">
          {uses.map(({ relation, row_count }) => (
            <li key={relation} className="flex justify-between py-2">
              <span>{nameOf(relation)}</span>
              <span className="tnum font-medium">{row_count.toLocaleString(i18n.language)}</span>
            </li>
          ))}
        </ul>
      )}
    </Dialog>
  )
}
