import { orderSourceBadge } from '~/modules/retail/services/orderSource'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Where orders come from, in words, also where no badge says so: "web" as "Web". */
export function useSourceName(): (source: string) => string {
  const { t } = useTranslation('shop')
  return (source) => {
    const label = orderSourceBadge(source)?.label ?? source.replaceAll('_', ' ')
    return typeof label === 'string' ? label.charAt(0).toUpperCase() + label.slice(1) : t(label.key, label.english)
  }
}
