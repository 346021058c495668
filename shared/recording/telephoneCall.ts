type TelephoneCall = { /** Who is at the other end. */ name: string; hangUp: () => Promise<void> }

let running: TelephoneCall | undefined

/** The telephone call that goes on in this page, which ends before a meeting begins. */
export const telephoneCall = (): TelephoneCall | undefined => running
export const noteTelephoneCall = (call: TelephoneCall | undefined): void => void (running = call)
