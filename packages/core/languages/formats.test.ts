import { expect, it, vi } from 'vitest'
import { formattingTag } from './formats'

it('writes days also where something has put a navigator without languages into the server', () => {
  vi.stubGlobal('navigator', { language: 'en-US', platform: '', userAgent: '' })
  const usual = { date_format: null, time_format: null, first_day_of_week: null }
  expect(['en', 'de'].map((language) => formattingTag(language, usual))).toEqual(['en', 'de'])
})
