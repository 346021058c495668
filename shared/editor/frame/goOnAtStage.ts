/** Stands on the part of an editor on which the work lies. */
export const stageMark = { 'data-editor-stage': true, tabIndex: -1 } as const

/**
 * Who has added something from a panel goes on with that: from now on keys mean what lies on the stage, and no longer the
 * button that was pressed.
 */
export function goOnAtStage(): void {
  const pressed = document.activeElement
  // What lies over the editor gives the focus back to the button first.
  if (pressed?.closest('[aria-modal="true"], [role="menu"]'))
    window.addEventListener('focusin', goOnAtStage, { once: true, signal: AbortSignal.timeout(500) })
  else if (pressed?.matches('button'))
    document.querySelector<HTMLElement>('[data-editor-stage]')?.focus({ preventScroll: true })
}
