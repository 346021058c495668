import { Fragment } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { withOwnTimes } from '~/modules/chat/text/writtenTimes'
import { plainMessage } from '~/modules/chat/services/messageBlocks'
import type { Quoted } from './triage'

type Props = { quoted: Pick<Quoted, 'text' | 'file' | 'times'>; ownName?: string }

/** A message as plain text, with the reader's name marked where somebody calls it. */
export function Snippet({ quoted: { text = '', file, times = [] }, ownName }: Props) {
  const { i18n } = useTranslation('chat')
  const line = plainMessage(withOwnTimes(text, times, i18n.language)) || file || ''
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
