import type { Editor } from 'grapesjs'
import { useEffect, useEffectEvent } from 'react'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { isTyping } from '~/shared/ui/useShortcut'

const mark = 'data-page-part'

/** The markup on the clipboard, or its plain text as paragraphs. */
function markupOf(data: DataTransfer): string {
  const html = data.getData('text/html')
  const own = /<!--StartFragment-->([^]*)<!--EndFragment-->/.exec(html)?.[1] ?? html
  const styles = html.match(/<style[^>]*>[^]*?<\/style>/gi)?.join('') ?? ''
  if (own.trim()) return cleanBuiltMarkup(own.includes('<style') ? own : styles + own)
  const words = data.getData('text/plain').trim()
  return (
    words &&
    words
      .split(/\n\s*\n/)
      .map((part) => `<p>${escapeMarkup(part).replaceAll('\n', '<br>')}</p>`)
      .join('')
  )
}

/**
 * Copies the chosen part and pastes it, and takes in what comes from elsewhere, such as a web page. While somebody writes,
 * only the words of what is pasted arrive, with links and emphasis.
 */
export function usePageClipboard(builder: Editor | undefined, onPaste: (markup: string) => void): void {
  const copy = useEffectEvent((event: ClipboardEvent, made: Editor) => {
    const part = made.getSelected()
    if (!part || part.is('wrapper') || made.getModel().isEditing() || isTyping(event.target)) return
    if (document.querySelector('[aria-modal="true"]')) return
    made.runCommand('core:copy')
    event.preventDefault()
    event.clipboardData?.setData('text/html', `<div ${mark}="${part.getId()}">${part.toHTML()}</div>`)
    event.clipboardData?.setData('text/plain', part.getEl()?.textContent ?? '')
  })
  const paste = useEffectEvent((event: ClipboardEvent, made: Editor) => {
    const { clipboardData: data } = event
    if (!data || document.querySelector('[aria-modal="true"]')) return
    if (made.getModel().isEditing()) {
      event.preventDefault()
      const page = (event.target as Node).ownerDocument ?? document
      page.execCommand('insertHTML', false, cleanWords(markupOf(data)))
      return
    }
    if (isTyping(event.target)) return
    event.preventDefault()
    const known = made.getModel().get('clipboard') as { getId: () => string }[] | undefined
    const own = new RegExp(`${mark}="([^"]+)"`).exec(data.getData('text/html'))?.[1]
    if (own && known?.some((part) => part.getId() === own)) made.runCommand('core:paste')
    else {
      const markup = markupOf(data)
      if (markup) onPaste(markup)
    }
  })
  useEffect(() => {
    if (!builder) return undefined
    const leave = new AbortController()
    const follow = (page: Document | null | undefined) => {
      page?.addEventListener('copy', (event) => copy(event, builder), { signal: leave.signal })
      page?.addEventListener('paste', (event) => paste(event, builder), { signal: leave.signal })
    }
    const followFrame = ({ window: frame }: { window?: Window }) => follow(frame?.document)
    follow(document)
    follow(builder.Canvas.getDocument())
    builder.on('canvas:frame:load:body', followFrame)
    return () => {
      leave.abort()
      builder.off('canvas:frame:load:body', followFrame)
    }
  }, [builder])
}

/** The words of a text with what can be done to letters; blocks become lines. */
export function cleanWords(markup: string): string {
  const { body } = new DOMParser().parseFromString(markup, 'text/html')
  for (const element of body.querySelectorAll('style, img, svg, video, iframe, table table')) element.remove()
  const write = (node: Node): string => {
    if (node.nodeType === Node.TEXT_NODE) return escapeMarkup((node.textContent ?? '').replace(/\s+/g, ' '))
    if (!(node instanceof HTMLElement)) return ''
    const inner = [...node.childNodes].map(write).join('')
    if (node.tagName === 'BR') return '<br>'
    const plain = { B: 'b', STRONG: 'b', I: 'i', EM: 'i', U: 'u', S: 's' }[node.tagName]
    if (plain && inner.trim()) return `<${plain}>${inner}</${plain}>`
    const href = node.tagName === 'A' && node.getAttribute('href')
    if (href && inner.trim()) return `<a href="${escapeMarkup(href)}">${inner}</a>`
    return /^(P|DIV|LI|H\d|TR|BLOCKQUOTE|SECTION)$/.test(node.tagName) && inner.trim() ? `${inner.trim()}<br>` : inner
  }
  return [...body.childNodes]
    .map(write)
    .join('')
    .trim()
    .replace(/(<br>\s*)+$/, '')
}
