import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { toneOfName } from '~/shared/ui/nameMarks'
import type { SharedDocument } from './sharedDocument'

/** How a person is shown to the others: by a face in the top bar, and beside a cursor in their colour. */
export type Colleague = { id: string; name: string; avatar: string | null; color: string }

/** Faces of those who have the same document open. It shows one's own to them, too. */
export function Colleagues({ shared: { awareness } }: { shared: Pick<SharedDocument, 'awareness'> }) {
  const { t } = useTranslation('editor')
  const userId = useUserId()
  const { profile } = useProfile(userId)
  const [people, setPeople] = useState<Colleague[]>([])
  const name = profile?.display_name ?? profile?.email ?? ''
  const avatar = profile?.avatar_url ?? null

  useEffect(() => {
    if (!name) return
    const color = `hsl(var(--${toneOfName(name)}))`
    awareness.setLocalStateField('user', { id: userId, name, avatar, color } satisfies Colleague)
  }, [awareness, userId, name, avatar])
  useEffect(() => {
    const follow = () => {
      const present = [...awareness.getStates().values()].flatMap(({ user }) => (user ? [user as Colleague] : []))
      const others = [...new Map(present.map((person) => [person.id, person])).values()]
      setPeople(others.filter(({ id }) => id !== userId))
    }
    awareness.on('change', follow)
    return () => awareness.off('change', follow)
  }, [awareness, userId])

  if (people.length === 0) return null
  const self = { id: userId, name: t('together.self', '{{name}} (You)', { name }), url: avatar }
  return <AvatarStack max={5} people={[self, ...people.map((person) => ({ ...person, url: person.avatar }))]} />
}
