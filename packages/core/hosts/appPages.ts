/** What links have to know of the application. Documents for people outside have none of it: there every link leads out. */
type AppPages = {
  /** With which the addresses of its pages begin, as "customers". */
  roots: Set<string>
  /** Shows a page without loading the document anew. */
  open: (path: string) => void
  /** Says that an address cannot be opened within the phone application. */
  refuse: (address: string) => void
}

export const appPages: AppPages = {
  roots: new Set(),
  open: (path) => location.assign(path),
  refuse: () => undefined,
}
