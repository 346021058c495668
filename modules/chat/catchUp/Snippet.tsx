/*
 * Turns a message into one run of plain text, sets its times in the reader's zone and marks the
 * reader's name. Without text it shows the file instead.
 */
import { Fragment } from 'react'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { OwnTimes } from '~/modules/chat/text/OwnTimes'
import { plainMessage } from '~/modules/chat/services/messageBlocks'
import type { Quoted } from './triage'

type Props = { quoted: Pick<Quoted, 'text' | 'file' | 'times'>; ownName?: string }

/** A message as plain text, with the reader's name marked where somebody calls it. */
export function Snippet({ quoted: { text = '', file, times = [] }, ownName }: Props) {
  const zone = useProfile(useUserId()).profile?.timezone || browserZone()
  const line = plainMessage(text) || file || ''
  const parts = ownName ? line.split(`@${ownName}`) : [line]
  return parts.map((part, index) => (
    <Fragment key={index}>
      {index > 0 && (
        <span className="rounded-xs bg-primary-soft px-0.5 font-medium text-primary-text">{`@${ownName}`}</span>
      )}
      <OwnTimes text={part} times={times} zone={zone} draw={(words) => words} />
    </Fragment>
  ))
}
