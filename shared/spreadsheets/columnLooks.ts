const tags = /<table:(table-column|table-row|table-cell|table)(?=[\s/>])([^>]*)>/g
const attribute = (attributes: string, name: string) => new RegExp(`\\s${name}="([^"]*)"`).exec(attributes)?.[1]

/** Gives each filled cell the look that stands at its row or its column. */
function withColumnLooks(content: string): string {
  let looks: (string | undefined)[] = []
  let ofRow: string | undefined
  let col = 0
  return content.replace(tags, (tag, kind: string, attributes: string) => {
    if (kind === 'table') looks = []
    const usual = kind === 'table-cell' ? undefined : attribute(attributes, 'table:default-cell-style-name')
    const count = Math.min(1000, Number(attribute(attributes, 'table:number-columns-repeated') ?? 1))
    if (kind === 'table-column') for (let at = 0; at < count; at++) looks.push(usual)
    if (kind === 'table-row') [ofRow, col] = [usual, 0]
    if (kind !== 'table-cell') return tag
    const look = ofRow ?? looks[col]
    col += count
    const isOpen = look && attributes.includes('office:value-type=') && !attributes.includes('table:style-name=')
    return isOpen ? tag.replace('<table:table-cell', `<table:table-cell table:style-name="${look}"`) : tag
  })
}

/** How numbers are written stands in another part of the file, where cells share it with styles that have names. */
function withNumberStyles(content: string, styles: string): string {
  const shared = styles.match(/<number:([a-z]+)-style (?:[^>]*[^/>])?>.*?<\/number:\1-style>/gs) ?? []
  return content.replace('<office:automatic-styles>', (start) => start + shared.join(''))
}

/** In files of the open kind the look of many cells stands at their column, where the reader doesn't look. */
export async function takeColumnLooks(bytes: Uint8Array): Promise<Uint8Array> {
  const { strFromU8, strToU8, unzipSync, zipSync } = await import('fflate')
  const files = unzipSync(bytes)
  const { 'content.xml': content, 'styles.xml': styles } = files
  if (!content) return bytes
  const whole = withNumberStyles(strFromU8(content), styles ? strFromU8(styles) : '')
  return zipSync({ ...files, 'content.xml': strToU8(withColumnLooks(whole)) }, { level: 0 })
}
