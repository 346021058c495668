import { itemLabels, levelOfItem } from '~/shared/writing/document/listLabels'
import { cellsAtColumns } from './tableWidths'

type Form = 'markdown' | 'text'

const marks: Record<string, string> = {
  strong: '**',
  b: '**',
  em: '*',
  i: '*',
  s: '~~',
  del: '~~',
  strike: '~~',
  code: '`',
}
const blocks = 'p,h1,h2,h3,h4,h5,h6,ul,ol,table,div,blockquote,pre,hr,section,figure'

/** Signs that would say something in Markdown say nothing behind a stroke. */
const escaped = (text: string) => text.replaceAll(/[\\`*_[\]<]/g, String.raw`\$&`)

function inline(node: Node, form: Form): string {
  return Array.from(node.childNodes)
    .map((child): string => {
      if (child.nodeType === 3)
        return form === 'markdown' ? escaped(child.textContent ?? '') : (child.textContent ?? '')
      if (!(child instanceof HTMLElement)) return ''
      const { latex, type, display, formField, checked } = child.dataset
      if (child.localName === 'br') return form === 'markdown' ? '  \n' : '\n'
      if (formField === 'checkbox') return child.textContent || (checked === 'true' ? '☑' : '☐')
      const words = inline(child, form)
      if (form === 'text')
        return child.localName === 'img' ? (child.getAttribute('alt') ?? '') : latex !== undefined ? latex : words
      if (child.localName === 'img')
        return `![${escaped(child.getAttribute('alt') ?? '')}](${child.getAttribute('src') ?? ''})`
      if (latex !== undefined) return display === 'block' ? `$$${latex}$$` : `$${latex}$`
      if (type === 'footnote-ref') return `[^${child.textContent?.trim()}]`
      const address = child.localName === 'a' && child.getAttribute('href')
      if (address) return `[${words}](${address})`
      const mark = marks[child.localName]
      // Blanks within marks would keep them from being marks.
      const [, before = '', inner = '', after = ''] = /^(\s*)([^]*?)(\s*)$/.exec(words) ?? []
      return mark && inner
        ? `${before}${mark}${mark === '`' ? (child.textContent ?? '').trim() : inner}${mark}${after}`
        : words
    })
    .join('')
}

const indented = (text: string, indent: string) => text.replaceAll(/\n(?=.)/g, `\n${indent}`)

/** Numbers that Markdown can count by itself: "1." and so on, which it begins anew on each level. */
const isCounted = (labels: Map<HTMLElement, string>) =>
  Array.from(labels).every(
    ([item, label], at) => (at > 0 || levelOfItem(item) === 0) && !/\d\.\d|^[^\d]*\(/.test(label),
  )

function listLines(list: HTMLElement, form: Form, outer = 0): string[] {
  const labels = itemLabels(list)
  const isOrdered = list.localName === 'ol'
  const isTask = list.dataset.type === 'taskList'
  const isPlain = form === 'text' || (isOrdered && !isCounted(labels))
  const start = Number(list.getAttribute('start')) || 1
  const counts: number[] = []
  return Array.from(labels).flatMap(([item, label]) => {
    const level = outer + levelOfItem(item)
    counts.length = level + 1
    counts[level] = (counts[level] ?? 0) + 1
    const count = counts[level] + (level === 0 ? start - 1 : 0)
    const sign = isPlain ? (isTask ? '-' : label) : isOrdered ? `${count}.` : '-'
    const task = isTask ? `[${item.dataset.checked === 'true' ? 'x' : ' '}] ` : ''
    const isMarked = form === 'markdown' && !isPlain
    const indent = ' '.repeat(form === 'markdown' && isPlain ? 0 : (isOrdered && isMarked ? 3 : 2) * level)
    const nested = Array.from(item.querySelectorAll<HTMLElement>(':scope > ul, :scope > ol'))
    const own = item.cloneNode(true) as HTMLElement
    for (const inner of own.querySelectorAll(':scope > ul, :scope > ol, :scope > label')) inner.remove()
    const words = own.querySelector(blocks) ? linesOf(own, form).join('\n') : inline(own, form)
    const line = `${indent}${sign}${sign && ' '}${task}${indented(words.trim(), isMarked ? `${indent}   ` : indent)}`
    // Lines of their own, or they would run into each other.
    const apart = form === 'markdown' && isPlain ? [line, ''] : [line]
    return [...apart, ...nested.flatMap((inner) => listLines(inner, form, level + 1))]
  })
}

function tableLines(table: HTMLTableElement, form: Form): string[] {
  const rows = cellsAtColumns(table.rows, (cell) => {
    const lines = linesOf(cell, form).filter(Boolean)
    if (form === 'text') return lines.join(' ').replaceAll(/\s+/g, ' ')
    return lines
      .join('<br>')
      .replaceAll('|', String.raw`\|`)
      .replaceAll(/\s*\n/g, '<br>')
  })
  if (form === 'text') return rows.map((cells) => Array.from(cells, (text) => text ?? '').join('\t'))
  const count = Math.max(1, ...rows.map((cells) => cells.length))
  const line = (cells: (string | undefined)[]) =>
    `| ${Array.from({ length: count }, (_, at) => cells[at] ?? '').join(' | ')} |`
  const [head = [], ...body] = rows
  return [line(head), line(Array.from({ length: count }, () => '---')), ...body.map(line)]
}

function blockLines(element: HTMLElement, form: Form): string[] {
  const name = element.localName
  if (name === 'hr') return form === 'markdown' ? ['---'] : ['']
  if (name === 'ul' || name === 'ol') return [listLines(element, form).join('\n')]
  if (element instanceof HTMLTableElement) return [tableLines(element, form).join('\n')]
  if (name === 'pre')
    return [form === 'markdown' ? `\`\`\`\n${element.textContent}\n\`\`\`` : (element.textContent ?? '')]
  if (name === 'blockquote' && form === 'markdown') return [linesOf(element, form).join('\n\n').replaceAll(/^/gm, '> ')]
  if (element.dataset.type === 'footnote-content') {
    const [label, words] = ['.footnote-number', '.footnote-text'].map((part) => element.querySelector(part))
    const number = element.dataset.label ?? label?.textContent ?? ''
    const text = inline(words ?? element, form)
    return [form === 'markdown' ? `[^${number}]: ${text}` : `${number} ${text}`]
  }
  if (element.classList.contains('doc-listing')) {
    const lines = Array.from(element.querySelectorAll<HTMLElement>('.doc-listing-entry'), (entry) => {
      const parts = ['.doc-listing-text', '.doc-listing-page'].map((part) =>
        entry.querySelector(part)?.textContent?.trim(),
      )
      const indent = '  '.repeat(Math.max(0, (Number(entry.dataset.level) || 1) - 1))
      return `${indent}${form === 'markdown' ? '- ' : ''}${parts.filter(Boolean).join(form === 'markdown' ? ', ' : '\t')}`
    })
    const title = element.querySelector('.doc-listing-title')?.textContent
    return [...(title ? [form === 'markdown' ? `## ${escaped(title)}` : title] : []), lines.join('\n')]
  }
  const level = Number(/^h(\d)$/.exec(name)?.[1])
  if (name === 'p' || level) {
    const text = inline(element, form).trim()
    if (form === 'text') return [text]
    // A number or a sign at the beginning would make a list of it.
    return [
      level
        ? `${'#'.repeat(level)} ${text.replaceAll(/\s+/g, ' ')}`
        : text.replace(/^(\d+)([.)])(?=\s)/, String.raw`$1\$2`).replace(/^([#>+-])/, String.raw`\$1`),
    ]
  }
  return linesOf(element, form)
}

function linesOf(element: HTMLElement, form: Form): string[] {
  if (!element.querySelector(blocks)) return [inline(element, form).trim()]
  return Array.from(element.children).flatMap((child) => (child instanceof HTMLElement ? blockLines(child, form) : []))
}

/** A document as Markdown, or as words alone, in the order in which it is read. */
export function writeText(html: string, form: Form): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const lines = linesOf(body, form)
  return `${lines
    .join(form === 'markdown' ? '\n\n' : '\n')
    .replaceAll(/\n{3,}/g, '\n\n')
    .trim()}\n`
}
