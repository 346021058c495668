/*
 * Runs in a worker, where each message brings one file and gets one answer. Its bytes go to the
 * reader of delimited text or to that of workbooks, as `isText` says. A failure is posted as a
 * `problem` like any other answer, so whoever waits learns of it by the same message.
 */
import { decodeText } from '~/packages/core/files/decodeText'
import { LockedWorkbookError } from '~/shared/spreadsheets/openWorkbook'
import type { MultiSheet, SingleSheet } from './pendingImport'
import { readDelimitedCells } from './readDelimitedCells'
import { readWorkbookFile } from './readWorkbookFile'

export type FileOrder = { bytes: ArrayBuffer; name: string; isText: boolean; locale: string; currency?: string }
export type FileAnswer = {
  singleSheet?: SingleSheet
  multiSheet?: MultiSheet
  problem?: { message: string; isLocked: boolean }
}

/** Reading a large workbook takes seconds, in which the page stays usable. */
addEventListener('message', ({ data: { bytes, name, isText, locale, currency } }: MessageEvent<FileOrder>) => {
  // Being async, it turns an error thrown while text is read into a rejection too, so the one
  // catch below serves both kinds of file.
  const read = async (): Promise<FileAnswer> =>
    isText
      ? { singleSheet: readDelimitedCells(decodeText(bytes, false, locale), { locale, currency: currency ?? 'EUR' }) }
      : { multiSheet: await readWorkbookFile(new Uint8Array(bytes), name, locale, currency) }
  void read()
    .catch((error: unknown): FileAnswer => {
      // A posted error loses its own class, so the lock is told by a flag while `instanceof` still
      // works.
      const message = error instanceof Error ? error.message : ''
      return { problem: { message, isLocked: error instanceof LockedWorkbookError } }
    })
    .then((answer) => postMessage(answer))
})
