/*
 * Scans a formula from behind its "=" up to the caret and keeps a stack of the functions whose
 * brackets were opened. The top of the stack is looked up in the catalog, whose syntax text gives
 * the names of the parameters.
 */
import { type FunctionCatalogEntry, functionCatalog } from '~/modules/sheets/formulas/functions/library'

export type FunctionHint = { fn: FunctionCatalogEntry; paramIndex: number; params: string[] }

/**
 * "SUM(a, b)" gives "a" and "b". Empty brackets give one empty piece, which the filter drops.
 */
const paramsOf = ({ syntax }: FunctionCatalogEntry): string[] =>
  syntax
    .slice(syntax.indexOf('(') + 1, -1)
    .split(', ')
    .filter(Boolean)

/** The function in whose brackets the caret stands, and what it wants there. */
export function functionHintAt(text: string, caret: number): FunctionHint | undefined {
  if (!text.startsWith('=') || caret <= 1) return undefined
  const open: { name: string; paramIndex: number }[] = []
  // Sticky, so it matches only exactly at lastIndex, which is set before each use.
  const word = /[\p{L}_][\p{L}\p{N}_.]*/uy
  let isText = false
  for (let at = 1; at < caret; at++) {
    const sign = text[at]
    if (sign === '"') isText = !isText
    if (isText) continue
    word.lastIndex = at
    const [name] = word.exec(text) ?? []
    if (name) {
      at += name.length - 1
      const bracket = at + 1 + (/^\s*/.exec(text.slice(at + 1))?.[0].length ?? 0)
      if (text[bracket] !== '(' || bracket >= caret) continue
      open.push({ name: name.toUpperCase(), paramIndex: 0 })
      at = bracket
    } else if ((sign === ',' || sign === ';') && open.length > 0) (open.at(-1) ?? { paramIndex: 0 }).paramIndex++
    else if (sign === ')') open.pop()
  }
  const innermost = open.at(-1)
  const fn = functionCatalog.find(({ name }) => name === innermost?.name)
  const params = fn ? paramsOf(fn) : []
  if (!fn || !innermost || params.length === 0) return undefined
  // Further arguments stay with the last parameter: index 4 of three parameters becomes 2.
  return { fn, params, paramIndex: Math.min(innermost.paramIndex, params.length - 1) }
}
