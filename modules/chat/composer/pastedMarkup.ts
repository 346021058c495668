import { plainPastedHtml } from '~/shared/writing/pastedHtml'

const around: Record<string, string> = { strong: '**', b: '**', em: '_', i: '_', s: '~~', del: '~~', code: '`' }
const blocks = /^(p|div|h[1-6]|ul|ol|li|blockquote|pre|table|tr|section|article)$/

/** Marks stand close to the words: " word " becomes " **word** ". */
const wrap = (text: string, mark: string) => text.replace(/^(\s*)([\s\S]*?)(\s*)$/, `$1${mark}$2${mark}$3`)

function textOf(node: Node, depth: number): string {
  if (node instanceof Text) return node.data.replace(/\s+/g, ' ')
  if (!(node instanceof HTMLElement)) return ''
  const name = node.localName
  if (name === 'br') return '\n'
  if (name === 'pre') return `\n\`\`\`\n${node.textContent.trim()}\n\`\`\`\n`
  if (name === 'ul' || name === 'ol') return `\n${listOf(node, depth)}\n`
  const inner = [...node.childNodes].map((child) => textOf(child, depth)).join('')
  if (!inner.trim()) return blocks.test(name) ? '\n' : inner
  const mark = around[name]
  if (mark) return wrap(inner, mark)
  const heading = /^h([1-6])$/.exec(name)?.[1]
  if (heading) return `\n${'#'.repeat(Number(heading))} ${inner.trim().replace(/^\*\*(.*)\*\*$/, '$1')}\n`
  if (name === 'blockquote') return `\n${inner.trim().replace(/^/gm, '> ')}\n`
  const address = name === 'a' ? node.getAttribute('href') : null
  if (address && /^(https?|mailto):/.test(address)) {
    return inner.trim() === address ? address : wrap(inner, '').replace(inner.trim(), `[${inner.trim()}](${address})`)
  }
  if (name === 'td' || name === 'th') return `${inner.trim()}\t`
  return blocks.test(name) ? `\n${inner.trim()}\n` : inner
}

function listOf(list: HTMLElement, depth: number): string {
  return [...list.children]
    .map((item, index) => {
      const level = depth + Number(item instanceof HTMLElement ? (item.dataset.listLevel ?? 0) : 0)
      const sign = list.localName === 'ol' ? `${index + 1}.` : '-'
      const text = [...item.childNodes].map((child) => textOf(child, level + 1)).join('')
      return `${'  '.repeat(level)}${sign} ${text.trim().replace(/\n{2,}/g, '\n')}`
    })
    .join('\n')
}

/** Formatted text from elsewhere, with the marks that a message has for it. */
export function markedText(html: string): string {
  const { body } = new DOMParser().parseFromString(plainPastedHtml(html), 'text/html')
  return textOf(body, 0)
    .replace(/[ \t]+$/gm, '')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
}
