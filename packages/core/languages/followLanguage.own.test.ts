import { beforeAll, expect, it, vi } from 'vitest'
import { translations } from '~/packages/core/translations'
import { followLanguage, matchLanguage } from './followLanguage'
import { loadLanguage } from './loadLanguage'
import './textFiles'

// Beside other tests a first reading takes longer than the page waits for its texts.
beforeAll(() => import('~/locales/no/common'))

it.each([
  [['nb-NO', 'en'], 'no'],
  [['fr-CA', 'fr'], 'fr-CA'],
  [['de-AT', 'en'], 'de'],
  [['en-GB', 'de'], 'en'],
  [['fi'], undefined],
])('opens in the language closest to %o', (wanted, language) => {
  expect(matchLanguage(wanted, ['no', 'de', 'fr-CA'])).toBe(language)
})

it('opens in the language chosen here last, and turns the page with it', async () => {
  localStorage.setItem('hub-language', 'no')
  await followLanguage()
  expect([document.documentElement.lang, document.documentElement.dir]).toEqual(['no', 'ltr'])
  expect(translations.t('common:undo', 'Undo')).toBe('Angre')
  await loadLanguage('ar')
  expect([document.documentElement.dir, localStorage.getItem('hub-language')]).toEqual(['rtl', 'ar'])
})

it('takes the later of two choices, and English as the browser writes it', async () => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['nb-NO', 'en-GB', 'en'])
  let arrive = () => {}
  const slow = new Promise<{ default: object }>((resolve) => (arrive = () => resolve({ default: {} })))
  const files = { 'locales/sv/common.ts': vi.fn(() => slow as Promise<{ default: Record<string, string> }>) }
  const first = loadLanguage('sv', files)
  await loadLanguage('en')
  arrive()
  await first
  expect(translations.language).toBe('en-GB')
})
