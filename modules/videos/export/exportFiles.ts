import { exportFolder } from './exportMessages'

/** Files that are being written, or wait to be saved, are held by the page that made them. */
const lockOf = (name: string) => `film-export:${name}`

async function openFolder(): Promise<FileSystemDirectoryHandle> {
  const root = await navigator.storage.getDirectory()
  return root.getDirectoryHandle(exportFolder, { create: true })
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** A worker that was just ended still has its file for a moment. */
async function erase(name: string, tries = 20): Promise<void> {
  const folder = await openFolder()
  try {
    await folder.removeEntry(name)
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotFoundError') return
    if (tries === 0) throw error
    await pause(100)
    await erase(name, tries - 1)
  }
}

/** Holds a file until it is let go; then it is erased. */
export function holdFile(name: string): { read: () => Promise<File>; drop: (after?: number) => Promise<void> } {
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  void navigator.locks?.request(lockOf(name), () => held)
  return {
    read: async () => (await (await openFolder()).getFileHandle(name)).getFile(),
    async drop(after = 0) {
      if (after > 0) await pause(after)
      await erase(name).catch((error: unknown) => console.warn('[videos] A file could not be erased:', error))
      release()
    },
  }
}

/** Erases what pages that were closed have left behind. */
export async function eraseLeftFiles(): Promise<void> {
  if (!navigator.storage?.getDirectory || !navigator.locks) return
  const folder = (await openFolder()) as FileSystemDirectoryHandle & { keys: () => AsyncIterable<string> }
  const { held = [] } = await navigator.locks.query()
  const names: string[] = []
  for await (const name of folder.keys()) names.push(name)
  const left = names.filter((name) => !held.some((lock) => lock.name === lockOf(name)))
  await Promise.all(left.map((name) => folder.removeEntry(name).catch(() => undefined)))
}
