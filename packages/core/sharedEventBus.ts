/** Where modules ask each other for something without importing each other, as chat for `scroll-to-message`. */
export const sharedEventBus = new EventTarget()
