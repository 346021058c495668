import { expect, it } from 'vitest'
import { buildReminderPresets } from './moments'

it.each([
  [
    '2026-05-14T16:59',
    ['laterToday 14 18:00', 'tomorrowMorning 15 8:00', 'tomorrowAfternoon 15 13:00', 'mondayMorning 18 8:00'],
  ],
  [
    '2026-05-14T17:10',
    ['inOneHour 14 18:15', 'tomorrowMorning 15 8:00', 'tomorrowAfternoon 15 13:00', 'mondayMorning 18 8:00'],
  ],
  ['2026-05-18T23:30', ['tomorrowMorning 19 8:00', 'tomorrowAfternoon 19 13:00', 'mondayMorning 25 8:00']],
])('offers times after %s', (now, presets) => {
  const shown = buildReminderPresets(new Date(now)).map(
    ({ label, date }) => `${label} ${date.getDate()} ${date.getHours()}:${String(date.getMinutes()).padStart(2, '0')}`,
  )
  expect(shown).toEqual(presets)
})
