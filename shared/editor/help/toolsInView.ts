import type { EditorTool } from './editorHelp'

const outline = '2px solid hsl(var(--ring))'

/** Brings a control into view, where the person goes on, and rings it for a moment. */
export function pointTo(control: HTMLElement): void {
  control.scrollIntoView({ block: 'center' })
  control.focus()
  control.animate(
    [
      { outline, outlineOffset: '2px' },
      { outline, outlineOffset: '2px' },
    ],
    2000,
  )
}

/** The buttons on the screen, for editors that don't list their tools: each leads to its own. */
export function toolsInView(): EditorTool[] {
  const tools = new Map<string, EditorTool>()
  for (const button of document.querySelectorAll<HTMLElement>('#root main button, #root header button')) {
    const name = (button.ariaLabel ?? button.textContent).trim()
    // Panels list what the work holds, and the name stands for all of it.
    const isContent = button.closest('aside, h1') !== null || button.querySelector('output') !== null
    if (!name || isContent || tools.has(name) || button.offsetParent === null) continue
    const isTab = button.role === 'tab'
    tools.set(name, { name, open: () => (isTab ? button.click() : pointTo(button)) })
  }
  return [...tools.values()]
}
