/** What links have to know of the application. Documents for people outside have none of it: there every link leads out. */
type AppPages = {
  /** With which the addresses of its pages begin, as "customers". */
  roots: Set<string>
  /** Shows a page without loading the document anew. */
  open: (path: string) => void
  /** Whether something is begun on the page that would be lost with it: links to other pages then open as they ask to. */
  isAtWork: () => boolean
  /** What the browser itself does when a window is opened, whatever stands before it by now. */
  openWindow: (...call: Parameters<typeof window.open>) => Window | null
  /** Says that an address cannot be opened within the phone application. */
  refuse: (address: string) => void
  /** Hands a page on as a file, within the phone application alone: it has neither windows nor a printer. */
  print?: (makePage: () => string | Promise<string>) => Promise<boolean>
}

export const appPages: AppPages = {
  roots: new Set(),
  open: (path) => location.assign(path),
  isAtWork: () => false,
  openWindow: (...call) => window.open(...call),
  refuse: () => undefined,
}
