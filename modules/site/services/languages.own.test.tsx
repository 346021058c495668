/*
 * Checks how addresses and languages are turned into each other, whom the bare address leads
 * elsewhere, and what the page shows while texts are loading. The last two tests change shared
 * state, the remembered choice and the language of the page, so the order of their steps matters.
 */
import { expect, it, vi } from 'vitest'
import { textFiles } from '~/packages/core/languages/textFiles'
import { translations } from '~/packages/core/translations'
import { firstLanguage, localizedPath, rememberSiteLanguage, switchedAddress } from './languages'
import { applySiteLanguage } from './loadSiteBundle'

// The third value is where the bare address leads. If that is the sign-in, `/` is taken and the
// English home moves to `/en`; other languages are not affected.
it.each([
  ['/compare', 'en', '/', '/compare'],
  ['/', 'en', '/', '/'],
  ['/', 'en', '/auth/login', '/en'],
  ['/', 'fr', '/', '/fr'],
  ['/#faq', 'he', '/', '/he#faq'],
  ['/category/crm', 'pt-BR', '/', '/pt-BR/category/crm'],
] as const)('finds %s in the language %s where the site begins at %s', (path, language, startPath, address) => {
  expect(localizedPath(path, language, startPath)).toBe(address)
})

it.each([
  ['/de/compare?x=1#faq', 'en', '/compare?x=1#faq'],
  ['/de/compare?x=1#faq', 'fr', '/fr/compare?x=1#faq'],
  ['/', 'fr', '/fr'],
  ['/fr-CA/', 'en', '/'],
] as const)('switches %s to the language %s', (address, language, other) => {
  expect(switchedAddress(new URL(address, 'https://zorvex.example') as never, language, '/')).toBe(other)
})

it('leads a first visit by the language of the browser, and never again after a choice', () => {
  // Only the part before the hyphen counts: `pt-BR` leads to `pt`, although the site knows `pt-BR`
  // as well. English, an unknown code, a missing tag and any path but `/` lead nowhere.
  const visits: [string, string | undefined][] = [
    ['/', 'de-AT'],
    ['/', 'pt-BR'],
    ['/', 'nb-NO'],
    ['/', 'en-GB'],
    ['/', 'et'],
    ['/', undefined],
    ['/compare', 'de'],
  ]
  const led = visits.map(([path, tag]) => firstLanguage(path, tag))
  expect(led).toEqual(['de', 'pt', 'no', undefined, undefined, undefined, undefined])
  rememberSiteLanguage('en')
  expect(firstLanguage('/', 'de-AT')).toBeUndefined()
})

it('turns the page with its words, and back where they do not come', async () => {
  const page = () => [document.documentElement.lang, document.documentElement.dir, translations.language]
  // Holds back the answers, so that the test decides in which order they arrive.
  const arrive: (() => void)[] = []
  const read = vi.spyOn(textFiles, 'read').mockRejectedValueOnce(new Error('offline'))
  read.mockImplementation(() => new Promise((resolve) => arrive.push(() => resolve({}))))

  const hebrew = applySiteLanguage('he')
  // Language and direction change before the first `await`, while the words are still English.
  expect(page()).toEqual(['he', 'rtl', 'en'])
  await hebrew
  expect(page()).toEqual(['en', 'ltr', 'en'])

  const both = [applySiteLanguage('de'), applySiteLanguage('fr')]
  // Both reads have begun by now. French is answered first and German last, yet French stays, as
  // it was asked for last.
  for (const come of arrive.toReversed()) come()
  await Promise.all(both)
  expect(page()).toEqual(['fr', 'ltr', 'fr'])
})
