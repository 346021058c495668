import { Parser } from 'htmlparser2'
import { bodyReader, type Line } from './bodyReader'
import type { NewBlock } from './textWriter'

export type PageRead = {
  title: string
  blocks: NewBlock[]
  /** Where it leads, as whole addresses. */
  links: string[]
  /** The address by which its owner wants it to be known. */
  canonical?: string
  /** Its owner does not want it to be kept elsewhere. */
  isPrivate: boolean
}

/** Lists that hold nothing but links are menus. */
function withoutMenus(found: Line[]): Line[] {
  const kept: Line[] = []
  for (let at = 0; at < found.length;) {
    let end = at
    while (found[end]?.block_type.endsWith('_list')) end++
    const run = found.slice(at, Math.max(end, at + 1))
    if (run.length < 3 || !run.every(({ isLink }) => isLink)) kept.push(...run)
    at += run.length
  }
  return kept
}

/** Deeper is nothing that people would write. */
const deepest = 500

const lengthOf = (found: Line[]) => found.reduce((sum, { content }) => sum + (content.text?.length ?? 20), 0)

/** Reads a page: its text with headings, lists and tables, without menus, footers and what else stands around it. */
export function readPage(html: string, address: string): PageRead {
  const links = new Set<string>()
  let [base, title, canonical]: (string | undefined)[] = [address]
  let [isPrivate, isTitle] = [false, false]
  const body = bodyReader(
    () => base ?? address,
    (link) => links.add(link),
  )
  const heads: Record<string, (attributes: Record<string, string>) => void> = {
    title: () => (isTitle = title === undefined),
    base: ({ href = '' }) => (base = URL.parse(href, address)?.href),
    link: ({ rel, href = '' }) => rel === 'canonical' && (canonical = URL.parse(href, base)?.href),
    meta: ({ name, content = '' }) =>
      name?.toLowerCase() === 'robots' && /noindex|none/i.test(content) && (isPrivate = true),
  }
  let depth = 0
  const parser = new Parser({
    onopentag(name, attributes) {
      if (++depth > deepest) parser.pause()
      if (heads[name]) heads[name](attributes)
      else body.open(name, attributes)
    },
    ontext: (words) => (isTitle ? (title = (title ?? '') + words) : body.text(words)),
    onclosetag(name) {
      depth--
      if (name === 'title') isTitle = false
      else body.close(name)
    },
  })
  parser.end(html)
  const main = body.found.filter(({ isMain }) => isMain)
  const kept = lengthOf(main) > 100 ? main : withoutMenus(body.found)
  const heading = kept.find(({ block_type }) => block_type === 'heading1')
  const name = heading?.content.text ?? title?.trim().split(/\s[|·–—-]\s/)[0]
  return {
    title: (name || new URL(address).pathname).replace(/\s+/g, ' ').slice(0, 200),
    blocks: kept
      .filter((line) => line !== heading)
      .map(({ block_type, content, depth }) => ({ block_type, content, ...(depth && { depth }) })),
    links: [...links],
    canonical,
    isPrivate,
  }
}
