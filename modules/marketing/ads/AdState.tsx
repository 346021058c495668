import { CircleAlert } from 'lucide-react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useNow } from '~/shared/ui/useNow'
import { adStatusOf } from './ads'
import { useAdsInChange } from './useAdChanges'

type Stated = {
  id: string
  status: string
  external_campaign_id: string | null
  problem: string | null
  is_uncertain: boolean
  pending_status: string | null
  pending_since: string | null
}

/** How long a network may take; after that its answer was lost. */
const longest = 120_000

/** What the network last said of a campaign: never what was only asked of it. */
export function AdState({ ad, hasProblem = true }: { ad: Stated; hasProblem?: boolean }) {
  const { t } = useTranslation('ads')
  const now = useNow()
  const asked = useAdsInChange().get(ad.id)
  const problem = useStoredRefusal(hasProblem ? ad.problem : null)
  const others =
    ad.pending_since && now.getTime() - Date.parse(ad.pending_since) < longest ? ad.pending_status : undefined
  if (asked === 'pause' || others === 'paused') {
    return <StatusBadge status="running" label={t('pausing', 'Pausing…')} variant="amber" />
  }
  if (asked === 'enable' || others === 'active') {
    return <StatusBadge status="running" label={t('starting', 'Starting…')} variant="blue" />
  }
  const { label, tone } = adStatusOf(ad.status)
  return (
    <span className={classes('flex min-w-0 items-center gap-1.5', !hasProblem && 'flex-wrap')}>
      {ad.is_uncertain ? (
        <StatusBadge status="uncertain" label={t('uncertain', 'Not known')} variant="orange" />
      ) : (
        <StatusBadge status={ad.status} label={t(label.key, label.english, { status: ad.status })} variant={tone} />
      )}
      {!ad.external_campaign_id && <Tag>{t('onlyHere', 'Not on the network')}</Tag>}
      {problem && (
        <Tooltip text={problem}>
          <button type="button" aria-label={problem} className="touch-target relative rounded-xs text-red-text">
            <CircleAlert size={14} aria-hidden />
          </button>
        </Tooltip>
      )}
    </span>
  )
}
