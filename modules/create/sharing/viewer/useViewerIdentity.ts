import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { localText, readJson } from '~/packages/db/textStore'

export type ViewerIdentity = { id: string; name: string; avatar?: string; isAnonymous: boolean }

type Guest = { id: string; name: string }

const storageKey = 'zorvex:shared-design:guest'

function keepGuest(guest: Guest): Guest {
  localText.set(storageKey, JSON.stringify(guest))
  return guest
}

const readGuest = () => readJson<Guest>(localText.get(storageKey)) ?? keepGuest({ id: crypto.randomUUID(), name: '' })

/** Who looks at a shared design: the signed-in person, or a guest whom this browser remembers by name. */
export function useViewerIdentity() {
  const userId = useUserId()
  const { profile } = useProfile(userId || undefined)
  const [guest, setGuest] = useState(readGuest)
  const identity: ViewerIdentity = userId
    ? { id: userId, name: profile?.display_name ?? '', avatar: profile?.avatar_url ?? undefined, isAnonymous: false }
    : { ...guest, isAnonymous: true }
  return { identity, setGuestName: (name: string) => setGuest(keepGuest({ id: guest.id, name: name.trim() })) }
}
