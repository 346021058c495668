import { createTimedCache } from '~/packages/core/files/timedCache'
import { localText, readJson } from '~/packages/db/textStore'
import { sendingKey } from './sendingKey'

const month = 30 * 86_400_000

/** Files that were chosen for a message, by the place where it is written or by the message that they go with. */
export const chosenFiles = createTimedCache<File[]>('zorvex-chat-files', month)

/** Keeps a message until it has been stored or waits in the queue, so that closing the page does not lose it. */
export function rememberSending(id: string, message: object, files: File[]): void {
  localText.set(sendingKey + id, JSON.stringify(message))
  if (files.length > 0) void chosenFiles.write(new Map([[id, files]]))
}

export function forgetSending(id: string, hasFiles: boolean): void {
  localText.remove(sendingKey + id)
  if (hasFiles) void chosenFiles.write(new Map([[id, []]]))
}

/** What was being sent when pages were closed, and what other pages are sending just now. */
export async function readUnfinished<Message extends object>(): Promise<{ message: Message; files: File[] }[]> {
  const keys = localText.keys().filter((key) => key.startsWith(sendingKey))
  if (keys.length === 0) return []
  const files = await chosenFiles.read(keys.map((key) => key.slice(sendingKey.length)))
  return keys.flatMap((key) => {
    const message = readJson<Message>(localText.get(key))
    return message ? [{ message, files: files.get(key.slice(sendingKey.length)) ?? [] }] : []
  })
}
