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

const doubleClick = { milliseconds: 500, pixels: 8 }
let pressBefore: PointerEvent | undefined
let press: PointerEvent | undefined
function notePress(event: PointerEvent) {
  pressBefore = press
  press = event
}
if (typeof window !== 'undefined') window.addEventListener('pointerdown', notePress, { capture: true })

/** The second half of a double click: what its first half has opened, or made smaller, may lie elsewhere by now. */
function isSecondPress(event: Event): boolean {
  if (event !== press || !pressBefore) return false
  const distance = Math.hypot(press.clientX - pressBefore.clientX, press.clientY - pressBefore.clientY)
  return press.timeStamp - pressBefore.timeStamp < doubleClick.milliseconds && distance < doubleClick.pixels
}

/**
 * Not every press beside an overlay means to close it: toasts and the like lie above it, and a double click on a button
 * only opens it.
 */
export function keepsOpen(event: CustomEvent<{ originalEvent: Event }>): boolean {
  const { originalEvent } = event.detail
  const { target } = originalEvent
  const isAbove = target instanceof Element && target.closest('[data-sonner-toaster], [data-stays-in-reach]') !== null
  return isAbove || isSecondPress(originalEvent)
}

/** A field that stores what was typed once it is left hears of that before it vanishes with what it lies in. */
export function leaveField(within: HTMLElement | null): void {
  const { activeElement } = document
  if (activeElement instanceof HTMLElement && within?.contains(activeElement)) activeElement.blur()
}
