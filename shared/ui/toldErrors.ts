/** An error that stands, with what had been used last: a button, or the form that it sends. */
type ToldError = { page: string; cause: Element | undefined }

const told = new Map<string, ToldError>()
let used: Element | undefined

/** A step, a dialog or a menu has left by then. */
const leavingTime = 500

const nameOf = (control: Element) => control.getAttribute('aria-label') ?? control.textContent

/** A menu draws its entries anew each time it opens. */
const isSame = (cause: Element, control: Element) =>
  cause === control ||
  (!cause.isConnected &&
    cause.tagName === control.tagName &&
    nameOf(control) !== '' &&
    nameOf(cause) === nameOf(control))

/** Follows what people use, and gives `close` the errors whose cause is used again, or has left by what they did since. */
export function followErrors(close: (id: string) => void): void {
  const end = (id: string, error: ToldError) => {
    // It may have been told again meanwhile.
    if (told.get(id) !== error) return
    told.delete(id)
    close(id)
  }
  const follow = (control?: Element) => {
    for (const [id, error] of told) {
      const { cause } = error
      if (!cause) continue
      if (control && isSame(cause, control)) end(id, error)
      else if (cause.isConnected) setTimeout(() => cause.isConnected || end(id, error), leavingTime)
    }
  }
  const note = ({ target }: Event) => {
    // "Try again" in a toast repeats what was used before.
    if (!(target instanceof Element) || target.closest('[data-sonner-toaster]')) return
    used = target.closest('button, a, summary, label, [role]') ?? target
    follow(used)
  }
  document.addEventListener('click', note, true)
  document.addEventListener('submit', note, true)
  document.addEventListener('keydown', ({ key }) => key === 'Escape' && follow(), true)
}

export const noteError = (id: string) => void told.set(id, { page: location.pathname, cause: used })
export const forgetError = (id: string) => void told.delete(id)
export const errorsOf = (page: string) => [...told].filter(([, error]) => error.page === page).map(([id]) => id)
