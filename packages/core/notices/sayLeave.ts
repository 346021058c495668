import { comma } from '~/packages/core/languages/comma'
import { readSentence } from '~/packages/core/languages/readSentence'
import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

const leave = text('common:leaveOf', 'Leave of {{name}}, {{days}}')
const hours = text('common:hoursOf', 'Hours of {{name}}')
const partsOfDay: Record<string, Text> = {
  morning: text('common:dayPart.morning', 'morning'),
  afternoon: text('common:dayPart.afternoon', 'afternoon'),
  evening: text('common:dayPart.evening', 'evening'),
  'half a day': text('common:dayPart.half', 'half a day'),
}

/** "17 Dec – 18 Dec" or "4 Jan, afternoon", as the backend writes the days of a leave or a timesheet, in the reader's language. */
export function sayLeaveDays(t: Translate, language: string, days: string): string {
  const format = new Intl.DateTimeFormat(language, { day: 'numeric', month: 'short', timeZone: 'UTC' })
  const [range = '', part = ''] = days.split(', ')
  const told = range.split(' – ').map((day) => {
    const time = Date.parse(`${day} 2000 UTC`)
    return Number.isNaN(time) ? day : format.format(time)
  })
  const known = partsOfDay[part]
  return [told.join(' – '), known ? t(known.key, known.english) : part].filter(Boolean).join(comma())
}

/** What somebody is asked to approve: leave and handed in hours have no name that a person gave them. */
export function sayLeave(t: Translate, language: string, subject: string): string {
  const { name, days } = readSentence(leave.english, subject) ?? {}
  if (name && days) return t(leave.key, leave.english, { name, days: sayLeaveDays(t, language, days) })
  const [, worker, week] = /^Hours of (.+), ([^,]+)$/.exec(subject) ?? []
  return worker && week
    ? t(hours.key, hours.english, { name: worker + comma() + sayLeaveDays(t, language, week) })
    : subject
}
