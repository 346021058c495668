import { createObservable } from '~/shared/editor/observable'

/** True once anything of the phone is loaded, as by the page of calls. */
export const phoneIsHere = createObservable(false)
