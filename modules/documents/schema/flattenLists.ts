import { bulletedLevels, type ListLevelFormat, numberedLevels } from '~/shared/writing/document/listFormats'

type Items = { items: HTMLElement[]; levels: Map<number, ListLevelFormat> }

const isList = (node: Node): node is HTMLElement => node instanceof HTMLElement && /^(ul|ol)$/.test(node.localName)

function gather(list: HTMLElement, level: number, found: Items): void {
  const usual = list.localName === 'ol' ? numberedLevels : bulletedLevels
  const format = usual[level]
  if (format && !found.levels.has(level)) found.levels.set(level, format)
  for (const child of list.children) {
    if (isList(child)) gather(child, level + 1, found)
    if (child.localName !== 'li' || !(child instanceof HTMLElement)) continue
    const own = Number(child.dataset.listLevel) || 0
    const depth = Math.min(8, level + own)
    if (depth > 0) child.dataset.listLevel = String(depth)
    found.items.push(child)
    const inner = [...child.childNodes].filter(isList)
    for (const sublist of inner) {
      sublist.remove()
      gather(sublist, depth + 1, found)
    }
  }
}

/**
 * Lists within lists as one list of items with levels. Where numbers stand within bullets, or the other way round, the list
 * keeps how each of its levels was marked.
 */
export function flattenLists(body: HTMLElement): void {
  for (const list of body.querySelectorAll<HTMLElement>('ul, ol')) {
    if (!body.contains(list) || !list.querySelector('ul, ol')) continue
    const found: Items = { items: [], levels: new Map() }
    gather(list, 0, found)
    list.replaceChildren(...found.items)
    const usual = list.localName === 'ol' ? numberedLevels : bulletedLevels
    const isMixed = [...found.levels].some(([level, format]) => format !== usual[level])
    if (isMixed)
      list.dataset.listLevels = JSON.stringify(usual.map((format, level) => found.levels.get(level) ?? format))
  }
}

/** The same for markup that comes from the clipboard. */
export function flattenedMarkup(html: string): string {
  if (!/<[uo]l[\s>]/i.test(html)) return html
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  flattenLists(body)
  return body.innerHTML
}
