import { createObservable } from '~/shared/editor/observable'

/** Whom to call. What is known of them is shown during the call, and the call stands in their history. */
export type CallTarget = {
  phone: string
  name?: string
  contactId?: string | null
  companyId?: string | null
  dealId?: string | null
  /** As it stands with the contact: numbers that are written as at home are dialled there. */
  country?: string | null
  /** Their place in the list of people whom one calls one after the other. */
  queuedId?: string
}

export type AskedCall =
  | { target: CallTarget; at: number }
  | { list: CallTarget[]; at: number }
  | { isIdle: true; at: number }

/** What somebody wants of the phone in the frame, which may still have to load. */
export const askedCall = createObservable<AskedCall | undefined>(undefined)

/** Calls somebody from the browser, whatever page is in view. It needs a number: `CallButton` asks for that first. */
export const startCall = (target: CallTarget): void => askedCall.set({ target, at: Date.now() })

/** Opens the phone with its dial pad. */
export const openPhone = (): void => askedCall.set({ isIdle: true, at: Date.now() })

/** Goes through a list of people, one call after the other. */
export const callEachOf = (list: CallTarget[]): void => askedCall.set({ list, at: Date.now() })
