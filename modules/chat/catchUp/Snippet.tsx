import { Fragment } from 'react'
import { plainMessage } from '~/modules/chat/services/messageBlocks'
import type { Quoted } from './triage'

type Props = { quoted: Pick<Quoted, 'text' | 'file'>; ownName?: string }

/** A message as plain text, with the reader's name marked where somebody calls it. */
export function Snippet({ quoted: { text = '', file }, ownName }: Props) {
  const line = plainMessage(text) || file || ''
  if (!ownName) return line
  return line.split(`@${ownName}`).map((part, index) => (
    <Fragment key={index}>
      {index > 0 && (
        <span className="rounded-xs bg-primary-soft px-0.5 font-medium text-primary-text">{`@${ownName}`}</span>
      )}
      {part}
    </Fragment>
  ))
}
