/*
 * Shows one announcement with its title, age, text and, if it has one, a link. The form of cta_url
 * decides the kind of link: an http or https address opens in a new tab, and a path within the app
 * uses the router and calls onFollow. Other addresses get no link.
 */
import { ArrowRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { formatWhatsNewAge, type WhatsNewItem } from './whatsNew'

const link = 'mt-1.5 inline-flex items-center gap-1 text-sm font-medium text-primary-text hover:underline'

type Props = {
  item: WhatsNewItem
  /** The page that it leads to is about to open. */
  onFollow: () => void
}

export function WhatsNewCard({ item, onFollow }: Props) {
  const { t } = useTranslation()
  const age = formatWhatsNewAge(t, item.starts_at, useNow())
  const { cta_text, cta_url } = item
  const words = (
    <>
      {cta_text}
      <ArrowRight size={14} className="rtl:-scale-x-100" aria-hidden />
    </>
  )
  // The two patterns exclude each other. "/customers" becomes a router link, while a path
  // beginning with two slashes, or a slash and a backslash, matches neither, because browsers read
  // it as another host. Without cta_text there is no link at all.
  return (
    <article className="border-b py-4 first:pt-1 last:border-0">
      <h3 className="flex items-center gap-2 text-sm font-semibold">
        <span className="min-w-0 wrap-break-word">{item.title}</span>
        {item.type === 'feature' && <Tag color="blue">{t('common:home.learning.whatsNewBadge', 'New')}</Tag>}
        {age && <span className="ms-auto shrink-0 text-xs font-normal text-subtle-foreground">{age}</span>}
      </h3>
      {item.content && <p className="mt-1 text-sm whitespace-pre-line text-muted-foreground">{item.content}</p>}
      {cta_text && cta_url && /^https?:\/\//i.test(cta_url) && (
        <a href={cta_url} target="_blank" rel="noopener noreferrer" className={link}>
          {words}
        </a>
      )}
      {cta_text && cta_url && /^\/(?![/\\])/.test(cta_url) && (
        <Link to={cta_url} rel="noopener noreferrer" onClick={onFollow} className={link}>
          {words}
        </Link>
      )}
    </article>
  )
}
