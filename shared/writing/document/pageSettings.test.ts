import { expect, it } from 'vitest'
import { defaultPageSettings, marginTexts, settingsOfSection } from './pageSettings'

const settings = {
  ...defaultPageSettings,
  headerText: 'All',
  footerRight: '{{PAGE}}',
  evenHeaderLeft: 'Even',
  firstFooterCenter: 'First',
}

it.each([
  ['the line of an older document', settings, 'header', 1, ['All', '', '']],
  ['nothing of its own on the first page', { ...settings, differentFirstPage: true }, 'header', 1, ['', '', '']],
  ['its own on the first page', { ...settings, differentFirstPage: true }, 'footer', 1, ['', 'First', '']],
  ['its own on even pages', { ...settings, differentOddEven: true }, 'header', 4, ['Even', '', '']],
  ['the usual on odd pages', { ...settings, differentOddEven: true }, 'footer', 3, ['', '', '{{PAGE}}']],
  ['page numbers beside it', { ...settings, showPageNumbers: true }, 'footer', 2, ['', '{{page}}', '{{PAGE}}']],
] as const)('shows %s', (_, given, place, page, texts) => {
  expect(marginTexts(given, place, page)).toEqual(texts)
})

it('joins what a section sets with the rest, and leaves room for its text', () => {
  const across = settingsOfSection(settings, { orientation: 'landscape', marginTop: 9, headerText: 'Wide\t\tEnd' })
  expect(marginTexts(across, 'header')).toEqual(['Wide', '', 'End'])
  expect(marginTexts(across, 'footer')).toEqual(['', '', '{{PAGE}}'])
  expect(across.marginTop + across.marginBottom).toBeCloseTo(7.5)
})
