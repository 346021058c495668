import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** Most workbooks hide none, and large ones take long to read. */
export const mayHideSheets = (stored: string) => /"isHidden":\s*true/.test(stored)

/** A workbook as people receive it who only read it from outside: nothing of its hidden sheets. */
export function sheetsInSight(content: Json | undefined): Json | undefined {
  const { sheets, ...workbook } = jsonObject(content ?? null)
  if (!Array.isArray(sheets)) return content
  return { ...workbook, sheets: sheets.filter((sheet) => jsonObject(sheet).isHidden !== true) }
}
