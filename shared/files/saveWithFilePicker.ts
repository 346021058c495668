type SavePicker = (options: {
  suggestedName: string
  types: { description: string; accept: Record<string, string[]> }[]
}) => Promise<FileSystemFileHandle>

/** What became of a file: a closed dialog leaves it unsaved. */
export type PickedSave = 'saved' | 'cancelled' | 'failed'

/** The browser copies a whole file by itself: in pieces through the page it would take three times as long. */
async function copyTo(handle: FileSystemFileHandle, blob: Blob): Promise<void> {
  const file = await handle.createWritable()
  try {
    await file.write(blob)
    await file.close()
  } catch (error) {
    await file.abort().catch(() => undefined)
    throw error
  }
}

/** Asks where a file shall go, and writes it there. It fails where the browser has no such dialog, or nobody has just clicked. */
export async function saveWithFilePicker(blob: Blob, name: string, type: string): Promise<PickedSave> {
  const { showSaveFilePicker } = window as { showSaveFilePicker?: SavePicker }
  if (!showSaveFilePicker) return 'failed'
  const ending = /\.(\w+)$/.exec(name)?.[1]?.toLowerCase()
  const accept: Record<string, string[]> = type ? { [type]: ending ? [`.${ending}`] : [] } : {}
  try {
    const handle = await showSaveFilePicker({ suggestedName: name, types: [{ description: 'Exported file', accept }] })
    await copyTo(handle, blob)
    console.debug('[Download] Saved via File System Access API:', name)
    return 'saved'
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return 'cancelled'
    console.warn('[Download] File System Access API failed:', error)
    return 'failed'
  }
}
