import { localText } from '~/packages/db/textStore'

const prefix = 'zorvex:chat-draft:'

/** What was typed and not sent stays in this browser. */
export const readDraft = (place: string): string => localText.get(prefix + place) ?? ''

export function keepDraft(place: string, text: string): void {
  if (text.trim()) localText.set(prefix + place, text)
  else localText.remove(prefix + place)
}

/** Files stay with the page: they are chosen again sooner than a text is written again. */
const files = new Map<string, File[]>()

export const readDraftFiles = (place: string): File[] => files.get(place) ?? []
export const keepDraftFiles = (place: string, chosen: File[]): void => void files.set(place, chosen)
