import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tag } from '~/shared/ui/Tag'
import { orderSourceBadge } from './orderSource'

export function SourceBadge({ source }: { source: string }) {
  const { t } = useTranslation('retail')
  const badge = orderSourceBadge(source)
  if (!badge) return null
  const { label, color } = badge
  return <Tag color={color}>{typeof label === 'string' ? label : t(label.key, label.english)}</Tag>
}
