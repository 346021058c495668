import { countCopies } from '~/packages/core/clipboard/copyTextToClipboard'

const staysFor = 30_000

let endLast: () => void = () => undefined

/** Empties the clipboard once its time is over, unless something else was copied on this page by then. */
function clearLater(): () => void {
  const copies = countCopies()
  const waiting = new AbortController()
  const options = { signal: waiting.signal, capture: true }
  const end = () => {
    clearTimeout(timer)
    waiting.abort()
  }
  const clear = async () => {
    if (countCopies() !== copies) return end()
    try {
      await navigator.clipboard.writeText('')
      end()
    } catch {
      // Browsers refuse it to a page that is not in view, which it rarely is: people paste elsewhere. Their return is heard below.
    }
  }
  const timer = setTimeout(() => {
    for (const event of ['focus', 'pointerdown', 'keydown']) window.addEventListener(event, clear, options)
    void clear()
  }, staysFor)
  for (const event of ['copy', 'cut']) document.addEventListener(event, end, options)
  window.addEventListener('pagehide', clear, options)
  return end
}

/** Whether the secret is on the clipboard now, for half a minute. */
export async function copySecret(value: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(value)
  } catch {
    return false
  }
  endLast()
  endLast = clearLater()
  return true
}
