import type { Workbook } from 'hucre/xlsx'
import { takeColumnLooks } from './columnLooks'
import { mendOldWorkbook } from './mendOldWorkbook'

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

async function textsIn(bytes: Uint8Array, ...names: string[]): Promise<string[]> {
  const { strFromU8, unzipSync } = await import('fflate')
  const found = unzipSync(bytes, { filter: ({ name }) => names.includes(name) })
  return names.map((name) => (found[name] ? strFromU8(found[name]) : ''))
}

const tagsIn = (text: string, name: string) =>
  text
    .split(`<${name} `)
    .slice(1)
    .map((piece) => piece.split('>', 1)[0] ?? '')
const attributeOf = (tag: string, name: string) => tag.split(`${name}="`)[1]?.split('"', 1)[0]

/** The places of the sheets with cells, where others are nothing but a chart, which the reader takes for damage. */
async function sheetsWithCells(bytes: Uint8Array): Promise<number[] | undefined> {
  const [book = '', links = ''] = await textsIn(bytes, 'xl/workbook.xml', 'xl/_rels/workbook.xml.rels')
  const charts = new Set(
    tagsIn(links, 'Relationship')
      .filter((tag) => attributeOf(tag, 'Type')?.endsWith('/chartsheet'))
      .map((tag) => attributeOf(tag, 'Id')),
  )
  if (charts.size === 0) return undefined
  return tagsIn(book, 'sheet').flatMap((tag, at) => (charts.has(attributeOf(tag, 'r:id')) ? [] : at))
}

export type OpenedWorkbook = Workbook & { /** Of which nothing is read. */ hasCharts?: boolean }

async function openOld(bytes: Uint8Array): Promise<OpenedWorkbook> {
  const { readXls } = await import('hucre/xlsx')
  const mended = mendOldWorkbook(bytes)
  const book = await readXls(mended.bytes)
  return { ...book, hasCharts: mended.hasCharts, ...(mended.is1904 && { dateSystem: '1904' }) }
}

async function openOpenDocument(bytes: Uint8Array, readStyles: boolean): Promise<OpenedWorkbook> {
  const [manifest = ''] = await textsIn(bytes, 'META-INF/manifest.xml')
  if (manifest.includes('encryption-data')) throw new LockedWorkbookError()
  return (await import('hucre/ods')).readOds(readStyles ? await takeColumnLooks(bytes) : bytes, { readStyles })
}

/** Reads XLSX, XLSM, XLS and ODS. What the file holds decides, as names are often wrong. */
export async function openWorkbook(bytes: Uint8Array, name: string, readStyles = false): Promise<OpenedWorkbook> {
  try {
    if (isOldContainer(bytes)) return await openOld(bytes)
    await checkSize(bytes)
    if (isOpenDocument(bytes, name)) return await openOpenDocument(bytes, readStyles)
    const sheets = await sheetsWithCells(bytes)
    const book = await (await import('hucre/xlsx')).readXlsx(bytes, { readStyles, ...(sheets && { sheets }) })
    return sheets ? { ...book, hasCharts: true } : book
  } catch (error) {
    const isLocked =
      error instanceof Error &&
      (error.name === 'EncryptedFileError' || (isOldContainer(bytes) && /missing Workbook stream/.test(error.message)))
    throw isLocked ? new LockedWorkbookError() : error
  }
}
