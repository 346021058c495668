import { useNow } from '~/shared/ui/useNow'
import { formatRelativeTime } from './relativeTime'

export function LastActive({ at }: { at: string }) {
  return (
    <time dateTime={at} className="text-muted-foreground">
      {formatRelativeTime(at, useNow())}
    </time>
  )
}
