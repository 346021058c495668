import { act, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { useTranslation } from './useTranslation'
import { expect, it, vi } from 'vitest'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { promptPart } from '~/packages/core/boot/promptPart'
import { translations } from '~/packages/core/translations'
import { fillPlaceholders } from './fillPlaceholders'
import { loadLanguage, textsHere } from './loadLanguage'
import { textFiles, type TextFile } from './textFiles'
import { nestTexts, registerTranslationBundle } from './translationBundles'

const { t } = translations

it('lets later texts win key by key, whether text or group', () => {
  registerTranslationBundle('en', 'kiln', { groups: { add: 'Add group' }, state: 'cold' })
  registerTranslationBundle('en', 'kiln', { groups: { toast: { created: 'Created' } }, state: { hot: 'Hot' } })
  expect([t('kiln:groups.add'), t('kiln:groups.toast.created'), t('kiln:state.hot')]).toEqual([
    'Add group',
    'Created',
    'Hot',
  ])
})

it('finds a text in the language, else in English, else at the call, else its key', () => {
  registerTranslationBundle('en', 'glaze', { only: 'English' })
  registerTranslationBundle('de', 'glaze', { both: '{{name}} ist <b>blau</b>' })
  translations.changeLanguage('de')
  const texts = [
    t('glaze:both', { name: 'Åse & Co' }),
    t('glaze:only'),
    t('glaze:none', 'At the call'),
    t('glaze:some.key'),
  ]
  expect(texts).toEqual(['Åse & Co ist <b>blau</b>', 'English', 'At the call', 'some.key'])
})

it.each([
  ['Facture de {{name}}', 'Émilie', 'Facture d’Émilie'],
  ['Facture de {{name}}', 'Paul', 'Facture de Paul'],
  ['Marque {{name}}, TVA', 'Ardoise', 'Marque Ardoise, TVA'],
  ['{{name}}: TVA', 8.1, '8,1\u00A0: TVA'],
])('writes French as its values ask for: %s with %s', (text, name, said) => {
  registerTranslationBundle('fr', 'clay', { [text]: text })
  expect(translations.writeIn('fr')(`clay:${text}`, text, { name })).toBe(said)
})

it('nests whole keys, and keeps a text that is the name of a group as well', () => {
  expect(nestTexts({ 'a.b': 'text', 'a.b.c': 'deeper', 'd.e': 'deep', d: 'text' })).toEqual({
    a: { b: { '': 'text', c: 'deeper' } },
    d: { '': 'text', e: 'deep' },
  })
  expect(fillPlaceholders('{{count}} of {{total}}', { count: 0 })).toBe('0 of {{total}}')
  const names = { company: 'Kiln, Inc.', street: '1 Harbor Row', city: 'Boston', sum: '4.20' }
  expect(fillPlaceholders('אל {{company}}, {{street}}, {{city}}: {{sum}}', names)).toBe(
    'אל Kiln, Inc.\u200e, \u200e1 Harbor Row, Boston: 4.20',
  )
})

it('fetches the texts of a screen when it is opened', async () => {
  const files: Record<string, TextFile> = {
    common: { save: 'Speichern' },
    crm: { deals: 'Abschlüsse' },
    mail: { inbox: 'Eingang' },
  }
  vi.spyOn(textFiles, 'read').mockImplementation(async (_, namespace) => files[namespace] ?? {})
  await loadLanguage('de')
  function Screen() {
    const { t: text } = useTranslation('crm')
    return (
      <>
        <p>{text('deals', 'Deals')}</p>
        <p>{text('mail:inbox', 'Inbox')}</p>
      </>
    )
  }
  render(<Screen />)
  expect(screen.getByText('Deals')).toBeTruthy()
  expect(await screen.findByText('Abschlüsse')).toBeTruthy()
  expect(await screen.findByText('Eingang')).toBeTruthy()
})

it('shows what is fetched later together with its texts', async () => {
  let arrive = () => {}
  vi.spyOn(textFiles, 'read').mockImplementation((_, namespace) =>
    namespace === 'leave'
      ? new Promise((resolve) => (arrive = () => resolve({ days: 'Urlaubstage' })))
      : Promise.resolve({}),
  )
  await loadLanguage('de')
  const LeaveTab = () => <p>{useTranslation('leave').t('days', 'Days of leave')}</p>
  const Tab = lazyPart(async () => LeaveTab)
  const Next = promptPart(async () => LeaveTab, 'Soon')
  await act(async () => {
    render(
      <>
        <Suspense fallback="Waiting">
          <Tab />
        </Suspense>
        <Next />
      </>,
    )
  })
  await screen.findByText(/Waiting/)
  expect(document.body.textContent).toBe('WaitingSoon')
  arrive()
  expect(await screen.findAllByText('Urlaubstage')).toHaveLength(2)
})

it('fetches texts that did not come once there is a connection', async () => {
  const read = vi.spyOn(textFiles, 'read').mockRejectedValue(new Error('offline'))
  expect(await textsHere('de', 'cellar')).toBe(false)
  read.mockResolvedValue({ hello: 'Guten Tag' })
  window.dispatchEvent(new Event('online'))
  expect(await textsHere('de', 'cellar')).toBe(true)
  expect(translations.writeIn('de')('cellar:hello', 'Hello')).toBe('Guten Tag')
})
