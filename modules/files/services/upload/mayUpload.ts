import { createObservable } from '~/shared/editor/observable'

/** True once a page is there that takes files in: before that nothing of uploads is loaded. */
export const mayUpload = createObservable(false)
