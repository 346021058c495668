import { expect, it, vi } from 'vitest'
import { formattingTag } from './formats'
import { letterIn } from './letterIn'

it('writes days also where something has put a navigator without languages into the server', () => {
  vi.stubGlobal('navigator', { language: 'en-US', platform: '', userAgent: '' })
  const usual = { date_format: null, time_format: null, first_day_of_week: null }
  expect(['en', 'de'].map((language) => formattingTag(language, usual))).toEqual(['en', 'de'])
})

it.each([
  ['es', 'EUR', '1.250,50'],
  ['es', 'MXN', '1,250.50'],
  ['es', 'COP', '1.250,50'],
  ['it', 'CHF', '1’250.50'],
  ['it', 'EUR', '1.250,50'],
])('writes sums in letters in %s as whoever pays in %s reads them', (language, currency, sum) => {
  expect(letterIn(language).money(21_250.5, currency).replace(/['’]/g, '’')).toContain(sum)
})
