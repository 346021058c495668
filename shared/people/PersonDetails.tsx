import { useQuery } from '@tanstack/react-query'
import { callLink } from '~/shared/ui/contactLinks'
import { Globe, Link, Mail, Phone, Video } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { profileQuery } from '~/packages/core/people/profilesData'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { Avatar } from '~/shared/ui/Avatar'
import { safeLink } from '~/shared/ui/safeLink'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Whereabouts } from './Whereabouts'

/** Who a colleague is, and how to reach them. */
export function PersonDetails({ userId }: { userId: string }) {
  const { t } = useTranslation('common')
  const query = useQuery(profileQuery(userId))
  const profile = query.data
  if (profile === undefined)
    return (
      <QueryView query={query} size="panel" skeleton={<Skeleton size="panel" rows={2} />}>
        {() => null}
      </QueryView>
    )
  if (!profile) return <p className="text-muted-foreground">{t('people.unknown', 'This person is no longer here')}</p>
  const {
    display_name: name,
    avatar_url,
    job_title,
    department,
    industry,
    email,
    phone,
    bio,
    website_url,
    meeting_link,
  } = profile
  const links = [
    { icon: Mail, href: `mailto:${email}`, words: email },
    { icon: Phone, href: phone ? callLink(phone) : undefined, words: formatPhoneForDisplay(phone) },
    { icon: Video, href: safeLink(meeting_link), words: meeting_link && t('people.meetingLink', 'Meet online') },
    { icon: Globe, href: safeLink(website_url), words: website_url?.replace(/^https?:\/\/(www\.)?|\/$/g, '') },
    ...Object.entries({
      LinkedIn: profile.linkedin_url,
      X: profile.twitter_url,
      Instagram: profile.instagram_url,
      Facebook: profile.facebook_url,
      ...jsonObject(profile.social_links),
    }).map(([words, link]) => ({ icon: Link, href: safeLink(jsonText(link)), words })),
  ]
  return (
    <>
      <div className="flex items-center gap-3">
        <Avatar name={name ?? ''} url={avatar_url} size={36} />
        <div className="min-w-0">
          <p className="truncate font-medium">{name}</p>
          <p className="truncate text-xs text-muted-foreground">
            {[job_title, department].filter(Boolean).join(' · ')}
          </p>
          {industry && <p className="truncate text-xs text-muted-foreground">{industry}</p>}
        </div>
      </div>
      {bio && <p className="mt-3 line-clamp-4 whitespace-pre-line">{bio}</p>}
      <div className="mt-3 grid gap-1.5">
        {links.map(
          ({ icon: Icon, href, words }) =>
            words &&
            href && (
              <a
                key={words}
                href={href}
                {...(href.startsWith('http') && { target: '_blank', rel: 'noreferrer' })}
                className="flex items-center gap-2 text-muted-foreground hover:text-foreground"
              >
                <Icon size={14} className="shrink-0" aria-hidden />
                <bdi className="truncate">{words}</bdi>
              </a>
            ),
        )}
        <Whereabouts profile={profile} />
      </div>
      <div className="mt-3 empty:hidden">
        <FeatureParts place="person card" recordId={userId} isQuiet />
      </div>
    </>
  )
}
