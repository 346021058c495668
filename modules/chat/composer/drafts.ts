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

const open = new Map<string, (file: File) => void>()

/** Whoever writes in a place hears of files that come later, such as a film. */
export function hearDraftFiles(place: string, take: (file: File) => void): () => void {
  open.set(place, take)
  return () => {
    if (open.get(place) === take) open.delete(place)
  }
}

/** Puts a file to the draft of a place, whether it is being written or waits. */
export async function addDraftFile(place: string, file: File): Promise<void> {
  const found = await findDraftFiles(place)
  const take = open.get(place)
  if (take) take(file)
  else keepDraftFiles(place, [...found, file])
}
