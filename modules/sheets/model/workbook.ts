import { createOpenSheet, nameOf, type OpenSheet, readFrom, type Write, writeInto } from './openSheet'

/** What has changed, for those who draw and calculate. */
export type Changes = {
  /** Cells by their keys, of each sheet. */
  cells: Map<OpenSheet, string[]>
  /** Rows or columns came, went or moved, or sheets did: formulas find their cells anew. */
  isRearranged: boolean
  /** Rows, columns or a whole sheet got another look. */
  isRestyled?: boolean
}

/** The open workbook: plain data, which is written in one way only, whoever has changed something. */
export type Workbook = {
  sheets: Map<string, OpenSheet>
  /** In the order of their tabs. */
  order: () => OpenSheet[]
  byName: (name: string) => OpenSheet | undefined
  write: (writes: Iterable<Write>) => Changes
  read: (part: Write[0], key: string) => unknown
}

const isHidden = ({ settings }: OpenSheet) => settings.get('isHidden') === true

/** The sheets that everybody sees. There is always one. */
export function sheetsInSight({ order }: Pick<Workbook, 'order'>): OpenSheet[] {
  const all = order()
  const shown = all.filter((sheet) => !isHidden(sheet))
  return shown.length > 0 ? shown : all.slice(0, 1)
}

/** A key names its sheet first. */
export const keyIn = (sheet: string | Pick<OpenSheet, 'id'>, key: string | number): string =>
  `${typeof sheet === 'string' ? sheet : sheet.id}/${key}`

const partKey = (key: string): [sheet: string, rest: string] => {
  const end = key.lastIndexOf('/')
  return [key.slice(0, end), key.slice(end + 1)]
}

export function createWorkbook(): Workbook {
  const sheets = new Map<string, OpenSheet>()
  let wanted: string[] = []

  const order = () => {
    const named = wanted.flatMap((id) => sheets.get(id) ?? [])
    // Two people may have added one at the same time.
    const others = [...sheets.values()].filter(({ id }) => !wanted.includes(id))
    return [...new Set([...named, ...others])].filter((sheet) => sheet.settings.has('name'))
  }

  function write(writes: Iterable<Write>): Changes {
    const changes: Changes = { cells: new Map(), isRearranged: false }
    for (const [part, key, value] of writes) {
      if (part === 'workbook') {
        if (key === 'order' && Array.isArray(value)) wanted = value.map(String)
        changes.isRearranged = true
        continue
      }
      const [id, rest] = partKey(key)
      let sheet = sheets.get(id)
      if (!sheet) sheets.set(id, (sheet = createOpenSheet(id)))
      writeInto(sheet, part, rest, value)
      if (part === 'cells') {
        const keys = changes.cells.get(sheet)
        if (keys) keys.push(rest)
        else changes.cells.set(sheet, [rest])
      } else if (part === 'rows' || part === 'cols' || rest === 'name') changes.isRearranged = true
      else if (/^(?:rowFormat|colFormat|defaultFormat)/.test(rest)) changes.isRestyled = true
    }
    return changes
  }

  return {
    sheets,
    order,
    byName: (name) => order().find((sheet) => nameOf(sheet).toLowerCase() === name.toLowerCase()),
    write,
    read(part, key) {
      if (part === 'workbook') return wanted
      const [id, rest] = partKey(key)
      const sheet = sheets.get(id)
      return sheet ? readFrom(sheet, part, rest) : null
    },
  }
}
