export type SavedOnPhone =
  | { ok: true; uri: string; cancelled?: true; shareError?: string }
  | { ok: false; error: string }

declare global {
  /** What the script of the phone application (`app/native/`) and the page tell each other. All of it is absent in a browser. */
  interface Window {
    /** Whether an address may be opened within the application. */
    __ngIsAllowed?: (address: string) => boolean
    __ngTransform?: (address: string) => string
    /** The same for the browser that the application opens above the page. */
    __ngBrowserAllowed?: (address: string) => boolean
    /** Saves a file on the phone, and offers to share it. */
    __cap_dl_save?: (payload: unknown, name: string, type?: string) => Promise<SavedOnPhone>
    /** Set by the page: tells the person that a file could not be saved. */
    __cap_dl_failed?: (name: string) => void
    /** Set by the page: what stands above the phone's list of applications, in the person's language. */
    __cap_share_title?: (act: 'save' | 'share') => string
    /** Set by the page: does what comes before going back, such as closing a dialog. False lets the phone go back. */
    __nativeBackHandler?: () => unknown
  }
}
