import { readCsv, withoutEmptyEnds } from '~/shared/records/csv'

/** Larger ones would fill the memory of the browser. */
const mostBytes = 200 * 1024 * 1024

const cellText = (value: unknown): string => {
  if (value instanceof Date) return value.toISOString().slice(0, 10)
  return typeof value === 'string' ? value.trim() : typeof value === 'number' ? String(value) : ''
}

/** The first sheet of a workbook, or a file with separated fields, as texts. Numbers of a workbook have a decimal point. */
export async function readTable(file: File): Promise<string[][]> {
  const isOds = /\.ods$/i.test(file.name)
  if (!isOds && !/\.xlsx$/i.test(file.name)) return readCsv(file)
  const bytes = new Uint8Array(await file.arrayBuffer())
  const { unzipSync } = await import('fflate')
  let size = 0
  unzipSync(bytes, {
    filter: ({ originalSize }) => {
      size += originalSize
      return false
    },
  })
  if (size > mostBytes) throw new Error('The file is too large')
  const { sheets } = isOds
    ? await (await import('hucre/ods')).readOds(bytes)
    : await (await import('hucre/xlsx')).readXlsx(bytes)
  return withoutEmptyEnds((sheets[0]?.rows ?? []).map((row) => row.map(cellText)))
}
