import { itemLabels } from '~/shared/writing/document/listLabels'

export type PreviewLine = { kind: 'title' | 'heading' | 'text' | 'bullet' | 'row' | 'gap'; text: string }

const kinds: Record<string, PreviewLine['kind'] | undefined> = {
  H1: 'title',
  H2: 'heading',
  H3: 'heading',
  H4: 'heading',
}
/** More than any small picture has room for. */
const most = 24

/** The beginning of a text in single lines, for a picture of a few words a line. */
export function previewLines(html: string): PreviewLine[] {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const lines: PreviewLine[] = []
  const add = (kind: PreviewLine['kind'], element: Element) => {
    const text = (element.textContent ?? '').replace(/\s+/g, ' ').trim()
    if (text) lines.push({ kind, text })
    else if (lines.length > 0 && lines.at(-1)?.kind !== 'gap') lines.push({ kind: 'gap', text: '' })
  }
  const walk = (parent: Element) => {
    for (const element of parent.children) {
      if (lines.length >= most) return
      if (/^(H[1-4]|P|PRE)$/.test(element.tagName)) {
        // Lines that somebody has broken stay lines.
        const parts = element.innerHTML.split(/<br[^>]*>/i)
        for (const part of parts) {
          const line = parts.length > 1 ? new DOMParser().parseFromString(part, 'text/html').body : element
          add(kinds[element.tagName] ?? 'text', line)
        }
      } else if (element.tagName === 'UL' || element.tagName === 'OL') {
        const labels = itemLabels(element as HTMLElement)
        for (const item of element.children) {
          const number = element.tagName === 'OL' ? labels.get(item as HTMLElement) : undefined
          const text = (item.textContent ?? '').replace(/\s+/g, ' ').trim()
          if (text) lines.push(number ? { kind: 'text', text: `${number} ${text}` } : { kind: 'bullet', text })
        }
      } else if (element.tagName === 'TR')
        lines.push({
          kind: 'row',
          text: Array.from(element.children, ({ textContent }) => textContent?.trim()).join(' · '),
        })
      else walk(element)
    }
  }
  walk(body)
  while (lines.at(-1)?.kind === 'gap') lines.pop()
  return lines.slice(0, most)
}
