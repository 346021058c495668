import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { useObservable } from '~/shared/editor/observable'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { useWebsite, useWebsitePeople } from './websiteEditor'

/** Faces of those who have the site open, in the top bar. */
export function SitePeople() {
  const { t } = useTranslation('editor')
  const userId = useUserId()
  const { profile } = useProfile(userId)
  const others = useObservable(useWebsitePeople().others)
  if (others.length === 0) return null
  const name = profile?.display_name ?? profile?.email ?? ''
  const self = { id: userId, name: t('together.self', '{{name}} (You)', { name }), url: profile?.avatar_url }
  return <AvatarStack max={5} people={[self, ...others.map((person) => ({ ...person, url: person.avatar }))]} />
}

/** Says who else works on the page in view. */
export function SamePage() {
  const { t, i18n } = useTranslation('website')
  const others = useObservable(useWebsitePeople().others)
  const page = useObservable(useWebsite().current)
  const here = others.filter(({ editingPageId }) => editingPageId === page)
  if (here.length === 0) return null
  const names = new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format(here.map(({ name }) => name))
  return (
    <output className="flex min-h-9 shrink-0 items-center gap-2 border-b bg-blue-soft px-4 py-1.5 text-sm text-blue-text">
      {t(
        'people.samePage',
        'Also on this page: {{names}}. Work on different pages, and everybody keeps their changes.',
        {
          names,
        },
      )}
    </output>
  )
}
