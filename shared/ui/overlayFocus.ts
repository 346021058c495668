/** Where a dialog begins: its first field, else what is marked so, else the dialog itself, so that no button is pressed by mistake. */
export function focusFirstField(event: Event) {
  const overlay = event.currentTarget
  if (!(overlay instanceof HTMLElement)) return
  event.preventDefault()
  const field = overlay.querySelector<HTMLElement>(
    '[data-first-focus], input:not([type="hidden"]):not([disabled]), textarea:not([disabled]), select:not([disabled]), [role="combobox"]:not([disabled]), [contenteditable="true"]',
  )
  const target = field ?? overlay
  target.focus()
}

/** What the choice in a menu has opened keeps the focus. */
export function keepWriting(event: Event): void {
  if (document.activeElement?.matches('input, textarea, [contenteditable]')) event.preventDefault()
}

/** Where a sheet begins: with what is marked so, else with itself. The first button in its head often deletes. */
export function focusContent(event: Event) {
  const overlay = event.currentTarget
  if (!(overlay instanceof HTMLElement)) return
  event.preventDefault()
  const target = overlay.querySelector<HTMLElement>('[data-first-focus]') ?? overlay
  target.focus()
}

/** Toasts and the like lie above every dialog: pressing them must not close what is below. */
export function isOnToast(event: CustomEvent<{ originalEvent: Event }>): boolean {
  const target = event.detail.originalEvent.target
  return target instanceof Element && target.closest('[data-sonner-toaster], [data-stays-in-reach]') !== null
}

/** A field that stores what was typed once it is left hears of that before it vanishes with what it lies in. */
export function leaveField(within: HTMLElement | null): void {
  const { activeElement } = document
  if (activeElement instanceof HTMLElement && within?.contains(activeElement)) activeElement.blur()
}
