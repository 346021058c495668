/*
 * Shows the state of a call's time: a word while it starts or rings, then a running length, then
 * the final one. A timer ticks once a second, and just while the phase is talking.
 */
import { useEffect, useState } from 'react'
import { callLength } from '~/modules/phones/services/calls/calls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Talk } from './softphone'

/** How long one has been talking; before that, that it rings. */
export function TalkClock({ talk }: { talk: Talk }) {
  const { t } = useTranslation('calls')
  const { phase, startedAt, seconds } = talk
  const [now, setNow] = useState(Date.now)
  const isTalking = phase === 'talking'
  useEffect(() => {
    if (!isTalking) return undefined
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isTalking])
  if (phase === 'starting' || phase === 'ringing')
    return <span className="text-sm text-muted-foreground">{t('phone.ringing', 'Ringing')}</span>
  // A known final length wins over the clock. The time in now dates from the mount or the last
  // tick and can lie before startedAt: 10,000 against 12,000 would give -2 seconds, so it is held
  // at 0.
  const length = seconds ?? (isTalking && startedAt !== undefined ? Math.max(0, now - startedAt) / 1000 : undefined)
  return length === undefined ? null : <time className="heading tnum text-xl">{callLength(length)}</time>
}
