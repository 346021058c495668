import { pictureAddress } from '~/modules/websites/templates/websiteFields'
import { text, type Text } from '~/packages/core/text'
import { breathe } from '~/shared/drawing/svg/inSlices'

export type DataRow = Record<string, string>
export type MergeRequest = {
  /** The page as markup, with its fields. */
  templateRoot: string
  dataRows: DataRow[]
  /** From the key of a field to the column that fills it. */
  mapping: Record<string, string>
  /** "{{Shop}}, {{City}}": columns in the name of a page. */
  nameTemplate?: string
  /** What the template of the site has against a page, in words for people. */
  refuse?: (before: string, after: string) => string | undefined
}
export type MergedPage = { name: string; component: string }
type Reason = Text & { values?: Record<string, string> }
export type MergeResult = {
  pages: MergedPage[]
  /** Rows that made no page, counted from 1, with what their first column calls them. */
  failures: { row: number; name: string; reason: Reason }[]
  stats: { total: number; succeeded: number; failed: number; durationMs: number }
}

const limit = 10_000

/** Why a row makes no page. */
class FaultyRow extends Error {
  readonly reason: Reason
  constructor(reason: Reason) {
    super(reason.english)
    this.reason = reason
  }
}
const isEmpty = text('sites:data.isEmpty', '{{column}} is empty')
const noPicture = text('sites:data.noPicture', '{{column}}: “{{value}}” is not the address of an image')

/** Names pages by the columns of their row. */
function nameBy(pattern: string | undefined, row: DataRow, index: number): string {
  const name = pattern?.replaceAll(/\{\{([^{}]+)\}\}/g, (_, column: string) => row[column.trim()] ?? '').trim()
  return name || `Variation ${index + 1}`
}

function fill(part: Element, value: string, column: string): void {
  if (part.tagName !== 'IMG') {
    part.textContent = value
    if (part.tagName === 'A' && /^\S+@\S+\.\S+$/.test(value)) part.setAttribute('href', `mailto:${value}`)
    return
  }
  const address = pictureAddress(value)
  if (!address || !/^(https?:|\/|data:image\/)/.test(address))
    throw new FaultyRow({ ...noPicture, values: { column, value } })
  part.setAttribute('src', address)
}

/** Reads the template once, and fills a copy of it for each row. */
function pageMaker({ templateRoot, mapping, refuse }: MergeRequest) {
  const template = new DOMParser().parseFromString(templateRoot, 'text/html').body
  const fields = Object.entries(mapping).filter(([, column]) => column)
  return (row: DataRow): string => {
    const page = template.cloneNode(true) as HTMLElement
    for (const [key, column] of fields) {
      const value = row[column]?.trim() ?? ''
      if (!value) throw new FaultyRow({ ...isEmpty, values: { column } })
      for (const part of page.querySelectorAll(`[data-ph="${CSS.escape(key)}"]`)) fill(part, value, column)
    }
    const refused = refuse?.(template.innerHTML, page.innerHTML)
    if (refused) throw new FaultyRow({ key: '', english: refused })
    return page.innerHTML
  }
}

/** Makes one page for each row of a table. A faulty row is told of, and the others stand. */
export async function runWebsiteDataMerge(
  request: MergeRequest,
  progress?: (fraction: number, message: string) => void,
): Promise<MergeResult> {
  const { dataRows: rows, nameTemplate } = request
  const total = rows.length
  if (total > limit) throw new Error(`Output would produce ${total} pages. Maximum is ${limit}. Reduce your data rows.`)
  const start = performance.now()
  progress?.(0, `Starting merge for ${total} rows…`)
  await breathe()
  const interval = total > 100 ? 1 : Math.max(1, Math.min(5, Math.floor(total / 20)))
  const make = pageMaker(request)
  const pages: MergedPage[] = []
  const failures: MergeResult['failures'] = []
  for (const [index, row] of rows.entries()) {
    try {
      pages.push({ name: nameBy(nameTemplate, row, index), component: make(row) })
    } catch (error) {
      console.warn(`[WebsiteDataMerge] Failed row ${index}:`, error)
      const reason = error instanceof FaultyRow ? error.reason : { key: '', english: String(error) }
      failures.push({ row: index + 1, name: Object.values(row)[0] ?? '', reason })
    }
    progress?.((index + 1) / total, `Processing row ${index + 1} of ${total}…`)
    // oxlint-disable-next-line no-await-in-loop
    if ((index + 1) % interval === 0 || index + 1 === total) await breathe()
  }
  const stats = { total, succeeded: pages.length, failed: failures.length, durationMs: performance.now() - start }
  return { pages, failures, stats }
}
