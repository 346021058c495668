import type { ReactNode } from 'react'

const address = /((?:https?:\/\/|www\.)[^\s<>"]+)/gi

/** A text with its web addresses as links. What ends the sentence does not belong to them. */
export function linkifyText(text: string, keyPrefix: string): ReactNode[] {
  return text.split(address).map((piece, index) => {
    const key = `${keyPrefix}-${index}`
    if (!/^(https?:\/\/|www\.)/i.test(piece)) return piece
    const [url = piece] = /^.*?(?=[.,;:!?)\]'"]*$)/.exec(piece) ?? []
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
