import { typedImportValue } from '~/modules/sheets/files/typedImportValue'
import { writtenDay } from '~/modules/sheets/files/writtenDay'

/** A text that is a number to people: "1,250.50", "12,5", "12 %", "2026-05-14" or "12:30". Nothing for 30 February. */
export function writtenNumber(text: string): number | undefined {
  const [, amount = '', share] = /^\s*(.*?)\s*(%?)\s*$/s.exec(text) ?? []
  if (amount === '') return undefined
  const [, hours, minutes = 0, seconds = 0] = /^(\d{1,4}):([0-5]\d)(?::([0-5]\d))?$/.exec(amount) ?? []
  if (hours !== undefined) return (Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)) / 86_400
  const found = (writtenDay(amount) ?? writtenDay(amount, 'MD'))?.value ?? typedImportValue(amount)
  // Here also "00417" is one.
  const number = typeof found === 'number' ? found : Number(amount)
  return Number.isNaN(number) ? undefined : number / (share ? 100 : 1)
}
