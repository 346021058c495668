import type { Workbook } from 'hucre/xlsx'
import { takeColumnLooks } from './columnLooks'

/** Larger ones would fill the memory of the browser. */
const mostBytes = 200 * 1024 * 1024

/** A workbook as it was locked by its author: nothing of it can be read without the password. */
export class LockedWorkbookError extends Error {
  constructor() {
    super('This workbook is locked with a password')
  }
}

export const isWorkbookName = (name: string): boolean => /\.(xlsx|xlsm|xls|ods)$/i.test(name)

/** The old kind of file, and the envelope of one that is locked, begin like this. */
const isOldContainer = (bytes: Uint8Array) => bytes[0] === 0xd0 && bytes[1] === 0xcf && bytes[2] === 0x11

/** A file of the open kind names itself at its start. */
export const isOpenDocument = (bytes: Uint8Array, name: string): boolean =>
  /\.ods$/i.test(name) || new TextDecoder('latin1').decode(bytes.subarray(30, 100)).includes('vnd.oasis.opendocument')

async function checkSize(bytes: Uint8Array): Promise<void> {
  const { unzipSync } = await import('fflate')
  let size = 0
  unzipSync(bytes, {
    filter: ({ originalSize }) => {
      size += originalSize
      return false
    },
  })
  if (size > mostBytes) throw new Error('The file is too large')
}

/** Reads XLSX, XLSM, XLS and ODS. What the file holds decides, as names are often wrong. */
export async function openWorkbook(bytes: Uint8Array, name: string, readStyles = false): Promise<Workbook> {
  try {
    if (isOldContainer(bytes)) return await (await import('hucre/xlsx')).readXls(bytes)
    await checkSize(bytes)
    return isOpenDocument(bytes, name)
      ? await (await import('hucre/ods')).readOds(readStyles ? await takeColumnLooks(bytes) : bytes, { readStyles })
      : await (await import('hucre/xlsx')).readXlsx(bytes, { readStyles })
  } catch (error) {
    const isLocked =
      error instanceof Error &&
      (error.name === 'EncryptedFileError' || (isOldContainer(bytes) && /missing Workbook stream/.test(error.message)))
    throw isLocked ? new LockedWorkbookError() : error
  }
}
