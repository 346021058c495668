import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = {
  title: string | null
  icon: string | null
  coverImageUrl: string | null
  size?: 'sm' | 'md'
  className?: string
}

/** The cover of a page of the wiki, or its sign. */
export function PageCoverThumb({ title, icon, coverImageUrl, size = 'md', className }: Props) {
  const { t } = useTranslation('work')
  const look = classes(size === 'md' ? 'size-8' : 'size-5', 'shrink-0 rounded-xs', className)
  if (coverImageUrl) {
    const words = title || t('linked.cover', 'Page cover')
    return <img src={coverImageUrl} alt={words} loading="lazy" className={classes('object-cover', look)} />
  }
  return (
    <span aria-hidden className={classes('grid place-items-center bg-muted text-muted-foreground', look)}>
      {icon || <FileText size={size === 'md' ? 16 : 14} />}
    </span>
  )
}
