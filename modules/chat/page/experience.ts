import { useSyncExternalStore } from 'react'
import { localText } from '~/packages/db/textStore'

/** The full chat with its list beside it, or the simple one that goes step by step. */
export type Experience = 'classic' | 'micro'

const key = 'zorvex:chat-experience'
const listeners = new Set<() => void>()
/** A link may ask for the full chat without changing what the person has chosen. */
let isFullOnce = false

export const chosenExperience = (): Experience => (localText.get(key) === 'micro' ? 'micro' : 'classic')
const shownExperience = (): Experience => (isFullOnce ? 'classic' : chosenExperience())
const tell = () => listeners.forEach((listener) => listener())

export function chooseExperience(experience: Experience): void {
  localText.set(key, experience)
  isFullOnce = false
  tell()
}

/** Until the application is loaded anew. */
export function showFullOnce(): void {
  isFullOnce = true
  tell()
}

function follow(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** What the person has chosen, and this browser keeps. */
export const useExperience = (): Experience => useSyncExternalStore(follow, shownExperience)
