import { createObservable } from '~/shared/editor/observable'

/** What the open website lends to the application around it. Each member is read when it is asked for. */
export type WebsiteState = {
  readonly _gjsEditor: object | null
  readonly _save: () => unknown
  readonly _designId: string
  readonly _designName: string
}

export type AppBridge = { bindState: (state: WebsiteState) => void; unbindState: () => void }

/** The link to an application that shows us within itself, where there is one. */
export const appBridge = createObservable<AppBridge | undefined>(undefined)
