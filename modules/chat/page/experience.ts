import { useSyncExternalStore } from 'react'
import { localText } from '~/packages/db/textStore'

/** The full chat with its list beside it, or the simple one that goes step by step. */
export type Experience = 'classic' | 'micro'

const key = 'zorvex:chat-experience'
const listeners = new Set<() => void>()

const readExperience = (): Experience => (localText.get(key) === 'micro' ? 'micro' : 'classic')

export function chooseExperience(experience: Experience): void {
  localText.set(key, experience)
  listeners.forEach((listener) => listener())
}

function follow(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** What the person has chosen, and this browser keeps. */
export const useExperience = (): Experience => useSyncExternalStore(follow, readExperience)
