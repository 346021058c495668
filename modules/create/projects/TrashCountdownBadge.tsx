import { useTranslation } from '~/packages/core/languages/useTranslation'
import { daysLeftInBin } from '~/shared/records/binDays'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'

const lastDays = 7

/** How long a project can still be brought back. The last days stand out. */
export function TrashCountdownBadge({ trashedAt }: { trashedAt: string }) {
  const { t } = useTranslation('projects')
  const count = daysLeftInBin(trashedAt, useNow())
  const isLast = count <= lastDays
  return (
    <span className={isLast ? 'inline-flex motion-safe:animate-pulse' : 'inline-flex'}>
      <Tag color={isLast ? 'red' : undefined}>
        {t('trash.deletesInDays', {
          defaultValue_one: 'Deletes in {{count}} day',
          defaultValue_other: 'Deletes in {{count}} days',
          count,
        })}
      </Tag>
    </span>
  )
}
