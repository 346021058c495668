export type DroppedFile = {
  file: File
  /** The folders in which it lay below what was dropped: "Spring shoot/Day 1". */
  relativePath?: string
  /** Where it has to be fetched first, as from a drive: `file` then bears only its name. Asked when its turn comes. */
  open?: () => Promise<File>
}

const isHidden = (name: string) => name.startsWith('.') || name === 'Thumbs.db' || name === 'desktop.ini'

const readFile = (entry: FileSystemFileEntry) => new Promise<File>((resolve, reject) => entry.file(resolve, reject))

/** A folder answers some hundred entries at a time, and nothing once it is through. */
async function entriesOf(folder: FileSystemDirectoryEntry): Promise<FileSystemEntry[]> {
  const reader = folder.createReader()
  const all: FileSystemEntry[] = []
  for (;;) {
    const some = await new Promise<FileSystemEntry[]>((resolve, reject) => reader.readEntries(resolve, reject))
    if (some.length === 0) return all
    all.push(...some)
  }
}

async function filesIn(entry: FileSystemEntry, path: string[]): Promise<DroppedFile[]> {
  if (isHidden(entry.name)) return []
  if (entry.isFile) {
    const file = await readFile(entry as FileSystemFileEntry)
    return [{ file, relativePath: path.join('/') || undefined }]
  }
  const inside = await entriesOf(entry as FileSystemDirectoryEntry)
  const files: DroppedFile[] = []
  for (const one of inside) files.push(...(await filesIn(one, [...path, entry.name])))
  return files
}

/** What was dropped, with the folders in it. The entries have to be taken at once: the event forgets them. */
export async function droppedFiles(transfer: DataTransfer): Promise<DroppedFile[]> {
  const entries = [...transfer.items].flatMap((item) => item.webkitGetAsEntry() ?? [])
  if (entries.length === 0) return [...transfer.files].map((file) => ({ file }))
  return (await Promise.all(entries.map((entry) => filesIn(entry, [])))).flat()
}

/** Files of a field; one that takes folders says where each of them lay. */
export function chosenFiles(files: Iterable<File>): DroppedFile[] {
  return [...files]
    .filter(({ name }) => !isHidden(name))
    .map((file) => ({ file, relativePath: file.webkitRelativePath.split('/').slice(0, -1).join('/') || undefined }))
}
