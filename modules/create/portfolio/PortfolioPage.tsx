import { useQuery } from '@tanstack/react-query'
import { UserRoundX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { ClosedLink } from '~/shared/sharing/ClosedLink'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { safeLink } from '~/shared/ui/safeLink'
import { portfolioQuery, type PortfolioProfile } from './portfolio'
import { PortfolioGrid } from './PortfolioGrid'

function Profile({ profile }: { profile: PortfolioProfile }) {
  const { t } = useTranslation('sharing')
  const name = profile.display_name || profile.username
  const links = [
    [t('portfolio.website', 'Website'), profile.website],
    ['Instagram', profile.instagram],
    ['Facebook', profile.facebook],
    ['LinkedIn', profile.linkedin],
  ].flatMap(([label, address]) => {
    const href = safeLink(address)
    return href ? [{ label, href }] : []
  })
  return (
    <>
      <title>{name}</title>
      <header className="mb-10 grid justify-items-center gap-3 text-center">
        <Avatar name={name} url={resolveMediaSrc(profile.avatar_url ?? undefined)} size={80} />
        <h1 className="heading text-3xl">{name}</h1>
        {profile.portfolio_headline && <p className="text-lg text-muted-foreground">{profile.portfolio_headline}</p>}
        {profile.bio && <p className="max-w-read text-base whitespace-pre-line">{profile.bio}</p>}
        {links.length > 0 && (
          <ul className="flex flex-wrap justify-center gap-x-5 gap-y-2 text-sm font-medium">
            {links.map(({ label, href }) => (
              <li key={label}>
                <a href={href} target="_blank" rel="noopener" className="text-primary-text hover:underline">
                  {label}
                </a>
              </li>
            ))}
          </ul>
        )}
      </header>
      <PortfolioGrid projects={profile.projects} />
    </>
  )
}

/** The public profile of somebody, with the designs that they show on it. */
export function PortfolioPage({ token }: { token: string }) {
  const { t } = useTranslation('sharing')
  const query = useQuery(portfolioQuery(token))
  if (query.data === null)
    return (
      <ClosedLink>
        <title>{t('portfolio.none', 'This profile is not public')}</title>
        <meta name="robots" content="noindex" />
        <EmptyState
          icon={UserRoundX}
          title={t('portfolio.none', 'This profile is not public')}
          text={t('portfolio.noneText', 'Only colleagues see it, or it has another address now.')}
        />
      </ClosedLink>
    )
  return (
    <main className="mx-auto min-h-dvh w-full max-w-page px-4 py-12 md:px-6 md:py-16">
      <QueryView query={query}>{(profile) => profile && <Profile profile={profile} />}</QueryView>
    </main>
  )
}
