import { createPlaceReader, type Place } from './placeInMarkup'

export type TemplatePart =
  | string
  | { kind: 'value'; path: string[]; token: string; place: Place }
  | { kind: 'table' }
  | { kind: 'if'; path: string[]; parts: TemplatePart[] }
  | { kind: 'each'; list: string; parts: TemplatePart[] }

/** A token that belongs to nothing, such as the end of a block that never began. */
const stray = (token: string): TemplatePart => ({ kind: 'value', path: [], token, place: { kind: 'text' } })

type Open = { name: string; token: string; path: string[]; parts: TemplatePart[] }

const tokens =
  /\{\{\s*(?:#(items|taxes|agenda|keyPoints|if\s+([\w.]+))|\/(items|taxes|agenda|keyPoints|if)|([\w.]+))\s*\}\}/g

/** Reads a template once. What fills it later is never read again. */
export function readTemplate(html: string): TemplatePart[] {
  const markup = createPlaceReader()
  const root: Open = { name: '', token: '', path: [], parts: [] }
  const open = [root]
  const add = (part: TemplatePart) => open.at(-1)!.parts.push(part)
  /** What never ends is no block: its content stays. */
  const giveUp = () => {
    const { token, parts } = open.pop()!
    add(stray(token))
    for (const part of parts) add(part)
  }
  let end = 0
  for (const match of html.matchAll(tokens)) {
    const [token, begins, condition, ends, path] = match
    const before = html.slice(end, match.index)
    end = match.index + token.length
    markup.take(before)
    if (before) add(before)
    if (begins) {
      open.push({ name: condition ? 'if' : begins, token, path: condition?.split('.') ?? [], parts: [] })
    } else if (ends) {
      if (!open.some(({ name }) => name === ends)) add(stray(token))
      else {
        while (open.at(-1)!.name !== ends) giveUp()
        const block = open.pop()!
        add(
          ends === 'if'
            ? { kind: 'if', path: block.path, parts: block.parts }
            : { kind: 'each', list: ends, parts: block.parts },
        )
      }
    } else if (path === 'items_table') add({ kind: 'table' })
    else if (path) {
      add({ kind: 'value', path: path.split('.'), token, place: markup.place() })
      markup.pass()
    }
  }
  while (open.length > 1) giveUp()
  root.parts.push(html.slice(end))
  return root.parts
}
