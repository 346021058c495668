import { useState, useSyncExternalStore } from 'react'
import { getOmnarSession, onSessionChange } from '~/packages/db/sessionStore'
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
  const person = useSyncExternalStore(onSessionChange, getOmnarSession)
  const [guest, setGuest] = useState(readGuest)
  const identity: ViewerIdentity = person
    ? // An address in place of a name is for colleagues only.
      {
        id: person.user_id,
        name: person.display_name === person.email ? '' : person.display_name,
        avatar: person.avatar_url,
        isAnonymous: false,
      }
    : { ...guest, isAnonymous: true }
  return { identity, setGuestName: (name: string) => setGuest(keepGuest({ id: guest.id, name: name.trim() })) }
}
