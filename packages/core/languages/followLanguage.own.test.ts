import { beforeEach, expect, it, vi } from 'vitest'
import { translations } from '~/packages/core/translations'
import { followLanguage } from './followLanguage'
import { formattingTag, languageOfTag } from './formats'
import { chooseLanguage, hasChosenLanguage, keepLanguageChoice, newLanguageChoice } from './languageChoice'
import { languageToBe, loadLanguage, textsArriving } from './loadLanguage'
import { matchLanguage } from './matchLanguage'
import { textFiles, type TextFile } from './textFiles'

const page = () => [document.documentElement.lang, document.documentElement.dir]

beforeEach(() => {
  localStorage.clear()
  vi.spyOn(textFiles, 'read').mockImplementation(async (language): Promise<TextFile> =>
    language === 'no' ? { undo: 'Angre' } : {},
  )
})

it.each([
  [['nb-NO', 'en'], 'no'],
  [['fr-CA', 'fr'], 'fr-CA'],
  [['de-AT', 'en'], 'de'],
  [['en-GB', 'de'], 'en'],
  [['fi'], undefined],
])('opens in the language closest to %o', (wanted, language) => {
  expect(matchLanguage(wanted, ['no', 'de', 'fr-CA'])).toBe(language)
})

it('opens in the language used here last, and turns the page with it', async () => {
  localStorage.setItem('hub-language', 'no')
  await followLanguage()
  expect(page()).toEqual(['no', 'ltr'])
  expect(translations.t('common:undo', 'Undo')).toBe('Angre')
  await loadLanguage('ar')
  expect([...page(), localStorage.getItem('hub-language')]).toEqual(['ar', 'rtl', 'ar'])
})

it.each([
  ['es', 'MX', 'es-MX'],
  ['es', 'NO', 'es'],
  ['de', 'CH', 'de-CH'],
  ['no', 'NO', 'no'],
  // These have texts of their own.
  ['pt-BR', 'BR', 'pt-BR'],
  ['pt', 'PT', 'pt-PT'],
  ['sr', 'RS', 'sr-Latn'],
  ['es-MX', 'MX', 'es-MX-u-rg-mxzzzz'],
  ['th', 'TH', 'th-u-ca-gregory'],
])('writes numbers in %s as in %s', (language, country, tag) => {
  const formats = { date_format: null, time_format: null, first_day_of_week: null, country }
  expect(formattingTag(language, formats)).toBe(tag)
  expect(languageOfTag(tag)).toBe(language)
})

it('takes the later of two choices, and English as the browser writes it', async () => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['nb-NO', 'en-GB', 'en'])
  let arrive = () => {}
  vi.mocked(textFiles.read).mockReturnValue(new Promise<TextFile>((resolve) => (arrive = () => resolve({}))))
  const first = loadLanguage('ru')
  await loadLanguage('en')
  arrive()
  await first
  expect(translations.language).toBe('en-GB')
})

it('lets what is stored wait for a language that comes late, and never takes English in its place', async () => {
  await loadLanguage('en')
  let arrive = () => {}
  vi.mocked(textFiles.read).mockReturnValueOnce(new Promise<TextFile>((resolve) => (arrive = () => resolve({}))))
  const late = loadLanguage('pl', ['common'])
  expect([languageToBe(), translations.language.slice(0, 2)]).toEqual(['pl', 'en'])
  const names = textsArriving('projects')?.then(() => languageOfTag(translations.language))
  arrive()
  await late
  expect(await names).toBe('pl')
})

it('keeps a choice apart from a guess, and stays as it is where the texts do not come', async () => {
  await loadLanguage('en')
  expect(hasChosenLanguage()).toBe(false)
  vi.mocked(textFiles.read).mockRejectedValue(new Error('offline'))
  expect(await chooseLanguage('ja')).toBe(false)
  expect([translations.language.slice(0, 2), hasChosenLanguage()]).toEqual(['en', false])
  vi.mocked(textFiles.read).mockResolvedValue({})
  expect(await chooseLanguage('he')).toBe(true)
  expect(newLanguageChoice()).toBe('he')
  keepLanguageChoice()
  expect([newLanguageChoice(), hasChosenLanguage()]).toEqual([null, true])
})
