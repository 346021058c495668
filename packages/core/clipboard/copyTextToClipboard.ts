/** For browsers and web views that refuse the page its clipboard: copies out of a text area nobody sees. */
export function copyByCommand(text: string): boolean {
  const area = document.createElement('textarea')
  area.value = text
  area.readOnly = true
  area.style.cssText =
    'position:fixed;top:0;left:0;width:1px;height:1px;padding:0;border:0;outline:0;box-shadow:none;background:transparent;opacity:0'
  // Inside an open dialog, which would take the focus back from the rest of the page.
  const place = document.activeElement?.closest('[role="dialog"]') ?? document.body
  const focused = document.activeElement
  place.append(area)
  try {
    area.focus()
    area.select()
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    area.remove()
    if (focused instanceof HTMLElement) focused.focus()
  }
}

let copies = 0

/** How often something was copied by a button: whoever cleans up after a secret must not take away what came later. */
export const countCopies = (): number => copies

/** Whether the text is on the clipboard now. If not, `field` is selected, for copying by hand. */
export async function copyTextToClipboard(text: string, field?: HTMLInputElement | null): Promise<boolean> {
  if (!text) return false
  try {
    await navigator.clipboard.writeText(text)
    copies++
    return true
  } catch {
    const isCopied = copyByCommand(text)
    if (!isCopied) field?.select()
    return isCopied
  }
}

/** Text with its formats, for programs that take them; others get it plain. */
export async function copyFormattedText(html: string, text: string): Promise<boolean> {
  const blob = (content: string, type: string) => new Blob([content], { type })
  try {
    const item = { 'text/html': blob(html, 'text/html'), 'text/plain': blob(text, 'text/plain') }
    await navigator.clipboard.write([new ClipboardItem(item)])
    copies++
    return true
  } catch {
    return copyTextToClipboard(text)
  }
}
