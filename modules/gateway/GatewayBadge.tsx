import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { states } from './states'

/** A state of the gateway; one that is not known stands in its own words. */
export function GatewayBadge({ status, of = states }: { status: string; of?: typeof states }) {
  const { t } = useTranslation('gateway')
  const look = of[status]
  return (
    <StatusBadge
      status={status}
      label={look ? t(look.label.key, look.label.english) : status}
      variant={look?.tone ?? 'neutral'}
    />
  )
}
