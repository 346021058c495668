import { ChevronLeft } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'

type Props = {
  href: string
  /** "Go to the templates", where it is not clear which list is meant. */
  label?: string
}

/** At the start of a header: leads from a page to the list above it. */
export function BackToList({ href, label }: Props) {
  const { t } = useTranslation('common')
  return (
    <Link
      to={href}
      aria-label={label ?? t('toList', 'Go to the list')}
      className="touch-target relative -ms-2 flex size-8 shrink-0 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
    >
      <ChevronLeft size={16} className="rtl:-scale-x-100" aria-hidden />
    </Link>
  )
}
