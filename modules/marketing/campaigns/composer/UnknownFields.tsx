import { useMemo } from 'react'
import { checkMail } from '~/packages/core/marketing/checkMail'
import { useUnknownWords } from './useUnknownWords'

type Props = { subject?: string; html?: string }

/** Names what looks like a field of the reader and is none, where there is something like that. */
export function UnknownFields({ subject, html }: Props) {
  const say = useUnknownWords()
  const { unknown } = useMemo(() => checkMail({ subject, html }), [subject, html])
  if (unknown.length === 0) return null
  return (
    <p role="alert" className="mt-1 text-xs text-red-text">
      {say(unknown)}
    </p>
  )
}
