import { chosenFiles } from '~/modules/chat/messages/unfinished'
import { localText } from '~/packages/db/textStore'

const prefix = 'zorvex:chat-draft:'

/** What was typed and not sent stays in this browser. */
export const readDraft = (place: string): string => localText.get(prefix + place) ?? ''

export function keepDraft(place: string, text: string): void {
  if (text.trim()) localText.set(prefix + place, text)
  else localText.remove(prefix + place)
}

/** Files show at once where this page knows them, and come from the browser's store after a reload. */
const known = new Map<string, File[]>()

export const readDraftFiles = (place: string): File[] => known.get(place) ?? []

export async function findDraftFiles(place: string): Promise<File[]> {
  return known.get(place) ?? (await chosenFiles.read([place])).get(place) ?? []
}

export function keepDraftFiles(place: string, files: File[]): void {
  const had = known.get(place)?.length ?? 0
  known.set(place, files)
  if (had + files.length > 0) void chosenFiles.write(new Map([[place, files]]))
}
