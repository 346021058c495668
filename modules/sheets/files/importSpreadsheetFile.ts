/*
 * Takes a chosen file to the import dialog. It checks the name, looks at the first bytes to tell
 * text from workbook, and has a worker do the reading. What the worker reports as a problem
 * becomes an error in the user's language, which `importSpreadsheetFile` shows as a toast. Each
 * file gets a worker of its own, ended once it answers or fails.
 */
import { otherLetters } from '~/packages/core/files/decodeText'
import { translations } from '~/packages/core/translations'
import { reasonOf } from '~/shared/notices/reasonOf'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { isWorkbookName } from '~/shared/spreadsheets/openWorkbook'
import type { Reader } from '~/modules/sheets/formats/formatOfCode'
import type { FileAnswer, FileOrder } from './fileWorker'
import { type Cells, foundSheets, type PendingImport } from './pendingImport'

export const acceptedFiles = '.csv,.tsv,.txt,.xlsx,.xlsm,.xls,.ods'

function readInWorker(order: FileOrder): Promise<FileAnswer> {
  return new Promise((resolve, reject) => {
    const worker = new Worker(new URL('./fileWorker.ts', import.meta.url), { type: 'module' })
    const end = () => worker.terminate()
    worker.addEventListener('message', ({ data }: MessageEvent<FileAnswer>) => {
      end()
      resolve(data)
    })
    worker.addEventListener('error', (event) => {
      end()
      reject(new Error(event.message))
    })
    // The bytes are handed over, not copied, and can't be used on this side afterwards. Whatever
    // needs them, as `holdsText` does, has to run before.
    worker.postMessage(order, [order.bytes])
  })
}

/** Programs name tables of text like workbooks, and people rename files: what a file holds decides. */
function holdsText(bytes: ArrayBuffer, isNamedText: boolean): boolean {
  // A view longer than its buffer would throw, so short files set the limit.
  const start = new Uint8Array(bytes, 0, Math.min(1000, bytes.byteLength))
  // The start of a zip archive, which .xlsx and .ods files are. The next line knows the container
  // of old .xls files.
  const isPacked = start[0] === 0x50 && start[1] === 0x4b && start[2] === 3
  const isOld = start[0] === 0xd0 && start[1] === 0xcf
  if (isPacked || isOld) return false
  // Text in UTF-16 is full of zero bytes, so this mark has to outweigh the test for zeros below.
  const isWide = start[0] === 0xff && start[1] === 0xfe
  // Blanks and the bytes of a UTF-8 mark are skipped to find the first sign. If it is <, a file
  // named .xls goes to the workbook reader, while one named .csv stays text.
  const isMarkup = start.find((byte) => byte > 32 && byte < 128) === 0x3c
  return isNamedText || isWide || !(isMarkup || start.includes(0))
}

/**
 * A formula counts even where its value is empty.
 */
const isFilled = (cells: Cells) =>
  Object.values(cells).some(({ value, formula }) => (value !== null && value !== '') || formula !== undefined)

/** What a file holds, or an error in words for whoever chose it. */
export async function readSpreadsheetFile(file: File, { locale, currency }: Reader): Promise<PendingImport> {
  const { t } = translations
  const name = file.name.toLowerCase()
  const isNamedText = /\.(csv|tsv|txt)$/.test(name)
  if (!isNamedText && !isWorkbookName(name))
    throw new Error(
      t('sheets:i18n.unsupportedImportFormat', 'Unsupported format. Use .xlsx, .xls, .csv, .tsv, or .ods.'),
    )
  const bytes = await file.arrayBuffer()
  const isText = holdsText(bytes, isNamedText)
  const { singleSheet, multiSheet, problem } = await readInWorker({ bytes, name, isText, locale, currency })
  if (problem?.isLocked)
    throw new Error(
      t('sheets:import.locked', 'This file is locked with a password. Remove it, then import the file again.'),
    )
  // Only the last ending goes: "costs.2026.xlsx" becomes "costs.2026".
  const names = { fileName: file.name, docBaseName: file.name.replace(/\.[^.]*$/, '') }
  const pending = singleSheet ? { ...names, singleSheet } : multiSheet && { ...names, multiSheet }
  if (!pending) {
    console.error('[Import] Error:', problem?.message)
    // The worker's message is compared in English and translated only here.
    if (problem?.message === otherLetters.english) throw new Error(t(otherLetters.key, otherLetters.english))
    if (/too large|over the \d+ limit/.test(problem?.message ?? ''))
      throw new Error(t('sheets:import.tooLarge', 'This file is larger than a sheet can be.'))
    throw new Error(t('sheets:import.damaged', 'This file could not be read. It may be damaged.'))
  }
  if (!foundSheets(pending).some(({ cells }) => isFilled(cells)))
    throw new Error(t('sheets:import.empty', 'File appears to be empty.'))
  return pending
}

/**
 * One fixed id, so that a new attempt can close the notice of the last failure.
 */
const failed = 'sheet-import-failed'

/** Reads a chosen file and hands it to the import dialog, or says why it can't be opened. */
export async function importSpreadsheetFile(
  file: File,
  reader: Reader,
  open: (pending: PendingImport) => void,
): Promise<void> {
  const { t } = translations
  const id = crypto.randomUUID()
  const title = t('sheets:i18n.readingFile', 'Reading "{{name}}"…', { name: file.name })
  closeToast(failed)
  showToast({ id, kind: 'info', title, duration: 600_000 })
  try {
    // An error thrown by `open` is shown in the same way as one from reading.
    open(await readSpreadsheetFile(file, reader))
  } catch (error) {
    console.error('[Import] Error:', error)
    const usual = t('sheets:i18n.failedToImportFile', 'Failed to import file')
    showToast({ id: failed, kind: 'error', title: reasonOf(error) || usual })
  } finally {
    closeToast(id)
  }
}
