import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** Most workbooks hide none, and large ones take long to read. */
export const mayHideSheets = (stored: string) => /"isHidden":\s*true/.test(stored)

/** A workbook as people receive it who only read it from outside: nothing of its hidden sheets. */
export function sheetsInSight(content: Json | undefined): Json | undefined {
  if (!content) return content
  const workbook = { ...jsonObject(content) }
  // Older files hold their cells by name, and call their sheets otherwise.
  for (const name of ['sheets', 'sheetsByRow']) {
    const sheets = workbook[name]
    if (Array.isArray(sheets)) workbook[name] = sheets.filter((sheet) => jsonObject(sheet).isHidden !== true)
  }
  return workbook
}
