/** Spreadsheet programs run what begins like this, whoever wrote it, also within quotes. */
const isFormula = (text: string) =>
  /^['"]*[=+\-@]/.test(text) && !/^[+-]?(?=[\s.,()/-]*\d)[\d\s.,()/-]+(%|e[+-]?\d+)?$/i.test(text)

/**
 * Shown as the text that it is, by the sign that spreadsheet programs know for this. Amounts and phone numbers stay. Programs that
 * part fields at semicolons or tabs begin new ones within a text, and new rows at its lines.
 */
export const asText = (text: string) => text.replaceAll(/[^;\t\r\n]+/g, (part) => (isFormula(part) ? `'${part}` : part))

/** What a field of such a file held before. */
export const fromCsvField = (field: string): string => field.replaceAll(/(?<![^;\t\r\n])'(?=['"]*[=+\-@])/g, '')

const field = (text: string, sign: string) =>
  /["\r\n]/.test(text) || text.includes(sign) ? `"${text.replaceAll('"', '""')}"` : text

/** Rows as a spreadsheet program reads them: where people write 1,5 with semicolons between the fields. */
export const writeCsv = (rows: string[][], sign: ',' | ';' = ','): string =>
  rows.map((row) => row.map((text) => field(asText(text), sign)).join(sign)).join('\n')

/** The same with every field in quotes, as programs for accounts ask for it. */
export const writeQuoted = (rows: string[][]): string =>
  rows.map((row) => row.map((text) => `"${asText(text).replaceAll('"', '""')}"`).join(',')).join('\n')
