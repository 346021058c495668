/**
 * While an input method puts a word together, all keys are its own: the Enter that ends a word in Japanese sends, adds and
 * closes nothing. Editors of marked-up text listen for such words themselves.
 */
export function keepWordKeys(): void {
  const keep = (event: KeyboardEvent) => {
    const isField = event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement
    // Safari says that the word is over before it tells of the key that ended it.
    if (isField && (event.isComposing || event.keyCode === 229)) event.stopPropagation()
  }
  window.addEventListener('keydown', keep, { capture: true })
}
