declare global {
  interface Window {
    /** What the person did last, for error reports. Absent until the tracker runs. */
    __zorvexLastAction?: { text?: string }
  }
}

function describe(event: Event): string {
  const name = event instanceof KeyboardEvent ? `keydown:${event.key}` : event.type
  const element = event.target instanceof Element ? event.target : undefined
  const label =
    element?.getAttribute('aria-label') ||
    element?.getAttribute('data-testid') ||
    element?.textContent?.trim().slice(0, 60)
  const tag = `<${element?.tagName.toLowerCase() ?? '?'}>`
  return `${name} ${tag}${label ? ` "${label}"` : ''} @ ${new Date().toISOString()}`
}

/** Remembers the last click, submit, Enter or Escape. Nothing that people type is kept. */
export function trackLastUserAction(): void {
  if (typeof window === 'undefined' || window.__zorvexLastAction) return
  const last: { text?: string } = (window.__zorvexLastAction = {})
  const remember = (event: Event) => {
    if (event instanceof KeyboardEvent && !['Enter', 'Escape'].includes(event.key)) return
    try {
      last.text = describe(event)
    } catch {
      // The action before stays.
    }
  }
  for (const name of ['click', 'submit', 'keydown']) addEventListener(name, remember, true)
}

export const readLastUserAction = (): string | undefined => globalThis.window?.__zorvexLastAction?.text
