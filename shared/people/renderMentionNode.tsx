import { createElement, type ReactNode } from 'react'
import { PersonCard } from './PersonCard'

/** The attributes that stored text keeps, by the names that React gives them. */
const properties: Record<string, string> = {
  class: 'className',
  href: 'href',
  target: 'target',
  rel: 'rel',
  title: 'title',
  src: 'src',
  alt: 'alt',
  width: 'width',
  height: 'height',
  colspan: 'colSpan',
  rowspan: 'rowSpan',
  start: 'start',
  dir: 'dir',
  lang: 'lang',
}

const isSafeAddress = (address: string) => /^(https?:|mailto:|tel:|\/(?!\/)|#)/i.test(address.trim())

function propertiesOf(element: Element): Record<string, string> {
  const kept = [...element.attributes].flatMap(({ name, value }) => {
    const property = properties[name]
    if (!property || ((name === 'href' || name === 'src') && !isSafeAddress(value))) return []
    return [[property, value]]
  })
  const isLink = element.localName === 'a'
  return { ...(isLink && { target: '_blank', rel: 'noopener noreferrer' }), ...Object.fromEntries(kept) }
}

/** Draws stored rich text, already cleaned and parsed, in which the names of colleagues open their card. */
export function renderMentionNode(node: Node, key: string): ReactNode {
  if (node instanceof Text) return node.data
  if (!(node instanceof Element)) return null
  const userId = node.getAttribute('data-mention')
  if (userId) {
    return (
      <PersonCard key={key} userId={userId} side="top">
        <button
          type="button"
          className={`${node.className} hover:underline`}
          onClick={(event) => event.stopPropagation()}
        >
          {node.textContent}
        </button>
      </PersonCard>
    )
  }
  const children = [...node.childNodes].map((child, index) => renderMentionNode(child, `${key}-${index}`))
  return createElement(node.localName, { key, ...propertiesOf(node) }, ...(children.length > 0 ? [children] : []))
}
