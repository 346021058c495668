import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tag } from '~/shared/ui/Tag'

/** Beside the status of a task that cannot go on just now, whatever that status is. */
export function BlockedTag({ task: { status } }: { task: { status: string } }) {
  const { t } = useTranslation('common')
  return status === 'blocked' ? <Tag color="red">{t('status.blocked', 'Blocked')}</Tag> : null
}
