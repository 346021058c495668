import { useEffect, useEffectEvent, useState } from 'react'
import { submitCrashTicket, type CrashTicketResult } from '~/packages/core/errors/crashTicket'
import { keepReportedNumber, reportedNumber } from '~/packages/core/errors/reportedErrors'
import { normalizeBackendError } from '~/packages/db/backendError'
import type { Failure } from './ErrorBoundary'

async function report({ error, errorId, capturedAt, lastAction }: Failure): Promise<CrashTicketResult> {
  const { name, message, stack } = normalizeBackendError(error)
  const result = await submitCrashTicket({
    errorId,
    errorName: name,
    errorMessage: message,
    errorStack: stack,
    url: location.href,
    userAgent: navigator.userAgent,
    timestamp: capturedAt,
    lastAction,
  })
  if (result !== 'failed') keepReportedNumber(error, errorId, new Date())
  return result
}

/** Tells support of the failure as soon as it is shown, and how that went. Once a day is enough for the same error. */
export function useCrashReport(failure: Failure) {
  const isKnown = () => reportedNumber(failure.error, new Date()) === failure.errorId
  const [outcome, setOutcome] = useState<CrashTicketResult | 'sending'>(() => (isKnown() ? 'sent' : 'sending'))
  const send = () => {
    setOutcome('sending')
    void report(failure).then(setOutcome)
  }
  const sendNew = useEffectEvent(() => {
    if (outcome === 'sending') void report(failure).then(setOutcome)
  })
  useEffect(() => sendNew(), [])
  return { outcome, send }
}
