/*
 * Turns a line of text with two kinds of marks into React nodes, cutting it from the front, mark
 * by mark.
 */
import type { ReactNode } from 'react'
import { SiteLink } from '~/modules/site/services/SitePlace'

/**
 * Without the `g` flag, as `exec` would then remember a position that no longer fits the shortened
 * text.
 */
const link = /\[([^\]]+)\]\(([^)]+)\)/
const bold = /\*\*(.+?)\*\*/

/** Text with `[links](/compare)` and `**bold words**`. */
export function InlineRichText({ text }: { text: string }) {
  const parts: ReactNode[] = []
  let rest = text
  while (rest) {
    const [linked, strong] = [link.exec(rest), bold.exec(rest)]
    // The earlier mark wins, and its words are not searched again: in "**[a](/b)**" the link stays
    // plain text.
    const found = linked && (!strong || linked.index < strong.index) ? linked : strong
    if (!found) break
    const [whole, words = '', target = ''] = found
    parts.push(rest.slice(0, found.index))
    const key = parts.length
    if (found === strong) parts.push(<strong key={key}>{words}</strong>)
    else if (target.startsWith('/')) {
      parts.push(
        <SiteLink key={key} to={target} className="text-primary-text hover:underline">
          {words}
        </SiteLink>,
      )
    } else {
      parts.push(
        <a key={key} href={target} target="_blank" rel="noopener noreferrer" className="text-primary-text underline">
          {words}
        </a>,
      )
    }
    rest = rest.slice(found.index + whole.length)
  }
  return [...parts, rest]
}
