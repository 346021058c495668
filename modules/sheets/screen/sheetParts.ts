import type { PendingImport } from '~/modules/sheets/files/pendingImport'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** A dialog over the sheet. */
export type SheetDialog =
  | { kind: 'import'; pending?: PendingImport }
  | { kind: 'export' | 'templates' | 'saveTemplate' | 'rules' }

/** What the properties at the end side are about. */
export type Side = { kind: 'chart'; id: string } | { kind: 'pivot' } | { kind: 'assistant' }

/** What is open beside and over the cells. */
export type SheetParts = { dialog: Observable<SheetDialog | undefined>; side: Observable<Side | undefined> }

export const createSheetParts = (): SheetParts => ({
  dialog: createObservable<SheetDialog | undefined>(undefined),
  side: createObservable<Side | undefined>(undefined),
})
