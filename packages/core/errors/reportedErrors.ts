import { localText, readJson } from '~/packages/db/textStore'

const key = 'zorvex:reported-errors'

type Reported = { day: string; numbers: Record<string, string> }

const signatureOf = (error: unknown) => String(error).slice(0, 200)

function reportedOn(day: string): Record<string, string> {
  const stored = readJson<Reported>(localText.get(key))
  return stored?.day === day ? stored.numbers : {}
}

const dayOf = (time: Date) => time.toISOString().slice(0, 10)

/** The number under which support already has this error today. Each error is reported once a day. */
export function reportedNumber(error: unknown, now: Date): string | undefined {
  return reportedOn(dayOf(now))[signatureOf(error)]
}

export function keepReportedNumber(error: unknown, number: string, now: Date): void {
  const numbers = { ...reportedOn(dayOf(now)), [signatureOf(error)]: number }
  localText.set(key, JSON.stringify({ day: dayOf(now), numbers }))
}
