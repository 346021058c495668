import { mendingOf, type Mending } from './mending'
import { errorsOf, followErrors, forgetError, noteError } from './toldErrors'

export type Toast = {
  /** Takes the place of the one that has the same: "Exported" that of "Exporting". */
  id?: string
  /** What happened, in the past tense: "Deal updated". */
  title: string
  /** What to do next, or what it means. */
  text?: string
  /** "Undo", or the way to mend what failed. */
  action?: Mending
  /** A second button that only closes the toast: "Later". */
  closeLabel?: string
  kind?: 'done' | 'info' | 'error'
  /**
   * An error of work that went on while the person did something else. All others go once the same button or form is used
   * again, and with their page or step.
   */
  isBackground?: boolean
  /** In milliseconds, where the usual time does not fit. */
  duration?: number
  /** However it went away. */
  onClose?: () => void
}

const importToaster = () => import('./Toaster')
let toaster: ReturnType<typeof importToaster> | undefined

/** One promise for all: a second import may be done before the first, and "Exported" would come before "Exporting". */
function loadToaster() {
  toaster ??= importToaster().catch((error: unknown) => {
    toaster = undefined
    throw error
  })
  return toaster
}

let hasShown = false

/** The same news twice is told once; an action belongs to its own change. */
const idOf = ({ id, action, kind, title, text }: Toast) =>
  id ?? (action ? crypto.randomUUID() : `${kind} ${title} ${text}`)

const listening = new Set<string[]>()

/** Tells the person something from anywhere, also from outside a component. What is already visible needs no toast. */
export function showToast(toast: Toast): void {
  hasShown = true
  const id = idOf(toast)
  if (toast.kind === 'error') for (const ids of listening) ids.push(id)
  if (toast.kind === 'error' && !toast.isBackground) noteError(id)
  else forgetError(id)
  const action = toast.action ?? (toast.kind === 'error' ? mendingOf(toast) : undefined)
  void loadToaster().then((file) => file.addToast({ ...toast, ...(action && { action }), id }))
}

/** Which errors are told until the function that this gives back is called: it answers their ids. */
export function listenForErrors(): () => string[] {
  const ids: string[] = []
  listening.add(ids)
  return () => {
    listening.delete(ids)
    return ids
  }
}

/** Takes away what is no longer true. */
export function closeToast(id: string): void {
  forgetError(id)
  if (hasShown) void loadToaster().then((file) => file.removeToast(id))
}

/** Takes away the errors of a page once the person has left it. */
export function closeErrorsOf(page: string): void {
  errorsOf(page).forEach(closeToast)
}

// What has no page tells nobody.
if (typeof document !== 'undefined') followErrors(closeToast)

/** Fetched while the page is idle, so that a toast about a lost connection needs none. */
export function prepareToasts(): void {
  void loadToaster().catch(() => undefined)
}
