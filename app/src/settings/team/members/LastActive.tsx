import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatLastActive } from '~/shared/devices/devices'
import { useNow } from '~/shared/ui/useNow'

export function LastActive({ at }: { at: string }) {
  const { t } = useTranslation('ui-settings')
  return (
    <time dateTime={at} className="text-muted-foreground">
      {formatLastActive(at, t, useNow())}
    </time>
  )
}
