export type ClipboardContent = { html?: string; text?: string }

async function readText(): Promise<string | undefined> {
  try {
    return await navigator.clipboard.readText()
  } catch {
    return undefined
  }
}

/** What is on the clipboard, for "Paste" in a menu. Empty where the browser or the person refuses. */
export async function readClipboardContent(): Promise<ClipboardContent> {
  try {
    const found: ClipboardContent = {}
    for (const item of await navigator.clipboard.read()) {
      // oxlint-disable-next-line no-await-in-loop -- there is one item, or very few
      if (item.types.includes('text/html')) found.html ??= await (await item.getType('text/html')).text()
      // oxlint-disable-next-line no-await-in-loop
      if (item.types.includes('text/plain')) found.text ??= await (await item.getType('text/plain')).text()
    }
    return found
  } catch {
    return { text: await readText() }
  }
}
