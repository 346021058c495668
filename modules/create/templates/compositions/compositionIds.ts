const prefix = 'composition-'
/** How the address and the list call the designs. */
export const compositionId = (place: number) => `${prefix}${place}`
export const isComposition = (id: string) => id.startsWith(prefix)
