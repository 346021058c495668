import { useEffect } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import type { PagePeople } from '~/shared/builder/people/pagePeople'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import { useObservable } from '~/shared/editor/observable'
import { toneOfName } from '~/shared/ui/nameMarks'

/** Shows oneself to the others who have the site open, on the page that one works on. */
export function useShownOnPage(
  people: PagePeople,
  pages: BuilderSide,
  /** Within another site nobody is signed in. */
  { isReadOnly, isAlone }: { isReadOnly: boolean; isAlone: boolean },
): void {
  const userId = useUserId()
  const { profile } = useProfile(userId)
  const current = useObservable(pages.current)
  const name = profile?.display_name ?? profile?.email ?? ''
  const avatar = profile?.avatar_url ?? null
  useEffect(() => (isAlone ? undefined : people.join()), [people, isAlone])
  useEffect(() => {
    if (!name) return
    const color = `hsl(var(--${toneOfName(name)}))`
    people.show({ id: userId, name, avatar, color, ...(!isReadOnly && { editingPageId: current }) })
  }, [people, userId, name, avatar, current, isReadOnly])
}
