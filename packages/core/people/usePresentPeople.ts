import { useEffect, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { subscribePresence } from '~/packages/core/people/presence'

const nobody = new Set<string>()

/** Colleagues who have the workspace open just now. */
export function usePresentPeople(): Set<string> {
  const userId = useUserId()
  const [present, setPresent] = useState(nobody)
  useEffect(() => subscribePresence('people', userId, setPresent).release, [userId])
  return present
}
