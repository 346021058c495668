import { localText } from '~/packages/db/textStore'
import { languageKey } from '~/packages/db/spokenLanguage'
import { loadLanguage } from './loadLanguage'

/** Set once somebody has chosen a language in this browser: "new" until their profile knows it. */
const choiceKey = 'zorvex:language-choice'

export const hasChosenLanguage = (): boolean => localText.get(choiceKey) !== null

/** The choice that the profile of a person doesn't know yet. */
export const newLanguageChoice = (): string | null =>
  localText.get(choiceKey) === 'new' ? localText.get(languageKey) : null

export const keepLanguageChoice = (): void => void localText.set(choiceKey, 'kept')

/** Switches to the language that somebody has chosen. False: its texts did not come, and the page stays as it is. */
export async function chooseLanguage(language: string): Promise<boolean> {
  const before = localText.get(choiceKey)
  // First: whoever follows the profile asks as soon as the page speaks.
  localText.set(choiceKey, 'new')
  const isHere = await loadLanguage(language)
  if (isHere) return true
  if (before) localText.set(choiceKey, before)
  else localText.remove(choiceKey)
  return false
}
