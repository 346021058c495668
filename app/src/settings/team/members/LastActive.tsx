import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { usePresentPeople } from '~/packages/core/people/usePresentPeople'
import { formatLastActive } from '~/shared/devices/devices'
import { useNow } from '~/shared/ui/useNow'

type Props = {
  member: Pick<Member, 'user_id' | 'last_active_at'>
  /** Says what the time is. */
  label?: string
}

/** Whether somebody is here now, or else when they were here last: that is noted once an hour. */
export function LastActive({ member: { user_id, last_active_at }, label }: Props) {
  const { t } = useTranslation('ui-settings')
  const now = useNow()
  if (usePresentPeople().has(user_id)) return <span className="text-green-text">{t('team.hereNow', 'Here now')}</span>
  if (!last_active_at) return label && t('team.neverActive', 'Not here yet')
  return (
    <>
      {label && `${label} · `}
      <time dateTime={last_active_at} className="text-muted-foreground">
        {formatLastActive(last_active_at, t, now)}
      </time>
    </>
  )
}
