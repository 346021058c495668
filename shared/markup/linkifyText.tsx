import type { ReactNode } from 'react'
import { marksBehindLinks } from '~/packages/core/markup/linkedText'

const address = new RegExp(`((?:https?://|www\\.)[^\\s<>"${marksBehindLinks}]+)`, 'gi')

/** Without what ends the sentence around it. A bracket belongs to an address that has opened one. */
function withoutEnding(url: string): string {
  const isOpened = url.endsWith(')') && url.split('(').length >= url.split(')').length
  return /[.,;:!?)\]'"]$/.test(url) && !isOpened ? withoutEnding(url.slice(0, -1)) : url
}

/** A text with its web addresses as links. */
export function linkifyText(text: string, keyPrefix: string): ReactNode[] {
  return text.split(address).map((piece, index) => {
    const key = `${keyPrefix}-${index}`
    if (!/^(https?:\/\/|www\.)/i.test(piece)) return piece
    const url = withoutEnding(piece)
    return (
      <span key={key}>
        <a
          href={/^www\./i.test(url) ? `https://${url}` : url}
          target="_blank"
          rel="noopener noreferrer"
          className="text-primary-text hover:underline"
        >
          {url}
        </a>
        {piece.slice(url.length)}
      </span>
    )
  })
}
