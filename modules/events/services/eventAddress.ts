/** Where guests find an event. */
export const eventAddress = (code: string): string => `${location.origin}/p/e/${code}`
