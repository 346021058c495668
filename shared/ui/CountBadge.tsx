import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = {
  count: number
  /** Things that nobody has read yet; all other counts are plain numbers. */
  isUnread?: boolean
  /** These were counted, and there are others. */
  hasMore?: boolean
}

export function CountBadge({ count, isUnread = false, hasMore = false }: Props) {
  const { i18n } = useTranslation()
  if (!isUnread)
    return (
      <span className="tnum text-xs font-normal text-subtle-foreground in-aria-pressed:text-current in-aria-selected:text-muted-foreground in-[[aria-current]]:text-muted-foreground">
        {count.toLocaleString(i18n.language)}
        {hasMore && '+'}
      </span>
    )
  if (count === 0) return null
  return (
    <span className="tnum inline-flex h-4 min-w-4 items-center justify-center rounded-full bg-amber-soft px-1 text-2xs font-medium text-amber-text">
      {count > 99 ? '99+' : count}
    </span>
  )
}
