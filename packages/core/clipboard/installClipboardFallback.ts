import { copyByCommand } from './copyTextToClipboard'

/** Gives libraries that write to the clipboard themselves the same way round a browser that refuses. */
export function installClipboardFallback(): void {
  const { clipboard } = navigator
  if (!clipboard) return
  const write = clipboard.writeText.bind(clipboard)
  clipboard.writeText = async (text) => {
    try {
      await write(text)
    } catch (error) {
      if (!copyByCommand(text)) throw error
    }
  }
}
