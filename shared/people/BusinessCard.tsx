import { AtSign, Globe, Link2, Mail, Phone } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { readableTextColor } from '~/shared/ui/readableTextColor'
import { safeLink } from '~/shared/ui/safeLink'

type Words =
  | 'display_name'
  | 'job_title'
  | 'company'
  | 'email'
  | 'phone'
  | 'website'
  | 'linkedin_url'
  | 'twitter_url'
  | 'instagram_url'
  | 'bio'
  | 'primary_color'
  | 'secondary_color'
  | 'avatar_url'
  | 'logo_url'

type Props = {
  card: Record<Words, string | null> & { show_create_card_cta: boolean | null }
  /** Puts the person among the visitor's contacts. */
  onSave: () => void
}

const shortLink = (address: string) => address.replace(/^https?:\/\/(www\.)?/i, '').replace(/\/$/, '')

/** A person's card for people outside, in the colours that they chose. */
export function BusinessCard({ card, onSave }: Props) {
  const { t } = useTranslation('common')
  const ground = card.primary_color ?? ''
  const accent = card.secondary_color ?? ''
  const links = [
    { icon: Mail, href: card.email && `mailto:${card.email}`, words: card.email },
    { icon: Phone, href: card.phone && `tel:${card.phone}`, words: card.phone },
    { icon: Globe, href: safeLink(card.website), words: card.website },
    { icon: Link2, href: safeLink(card.linkedin_url), words: card.linkedin_url },
    { icon: AtSign, href: safeLink(card.twitter_url), words: card.twitter_url },
    { icon: AtSign, href: safeLink(card.instagram_url), words: card.instagram_url },
  ]
  return (
    <article className="overflow-hidden rounded-lg border bg-card shadow-md">
      <header className="flex h-24 items-start justify-end p-4" style={{ backgroundColor: ground }}>
        {card.logo_url && (
          <span className="rounded-md bg-white px-2 py-1.5">
            <img src={card.logo_url} alt="" className="max-h-6 max-w-28 object-contain" />
          </span>
        )}
      </header>
      <div className="-mt-10 px-5 pb-5">
        <span className="inline-flex rounded-full bg-card p-1">
          <Avatar name={card.display_name ?? ''} url={card.avatar_url} size={80} />
        </span>
        <h2 className="heading mt-2 text-2xl wrap-break-word">{card.display_name || t('card.name', 'Your name')}</h2>
        <p className="text-base text-muted-foreground">{[card.job_title, card.company].filter(Boolean).join(' · ')}</p>
        {card.bio && <p className="mt-3 text-base whitespace-pre-line">{card.bio}</p>}
        <ul className="mt-4 grid gap-2.5 text-base">
          {links.map(
            ({ icon: Icon, href, words }) =>
              href &&
              words && (
                <li key={href} className="flex items-center gap-3">
                  <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
                  <a href={href} target="_blank" rel="noopener noreferrer" className="min-w-0 truncate hover:underline">
                    <bdi>{shortLink(words)}</bdi>
                  </a>
                </li>
              ),
          )}
        </ul>
        <button
          type="button"
          onClick={onSave}
          className="mt-5 flex h-10 w-full items-center justify-center rounded-md text-base font-medium"
          style={{ backgroundColor: accent, color: readableTextColor(accent) }}
        >
          {t('card.save', 'Save contact')}
        </button>
        {card.show_create_card_cta && (
          <p className="mt-3 text-center text-xs text-muted-foreground">
            <a href="/auth/signup" target="_blank" rel="noopener noreferrer" className="hover:underline">
              {t('card.create', 'Make your own card with Zorvex')}
            </a>
          </p>
        )}
      </div>
    </article>
  )
}
