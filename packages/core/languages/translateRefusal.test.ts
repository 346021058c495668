import { afterAll, expect, it, vi } from 'vitest'
import { translations } from '~/packages/core/translations'
import { textFiles } from './textFiles'
import { translateRefusal } from './translateRefusal'

afterAll(() => translations.changeLanguage('en'))

it.each([
  ['This email belongs to a ticket already', 'Denne e-posten hører allerede til en sak'],
  ['Kiln: 12 needed, 3 in stock', 'Kiln: trenger 12, har 3 på lager'],
  ['Kiln 12,5: 10,000.5 needed, 0047 in stock', 'Kiln 12,5: trenger 10 000,5, har 0047 på lager'],
  ['Your ads cost NOK 1,200.5 a day', 'Annonsene koster 1 200,50 kr om dagen'],
  ['Words of somebody else', 'Words of somebody else'],
])('says in the language of the reader that “%s”', async (words, told) => {
  vi.spyOn(textFiles, 'read').mockResolvedValue({
    'This email belongs to a ticket already': 'Denne e-posten hører allerede til en sak',
    'Your ads cost {{a}} a day': 'Annonsene koster {{a}} om dagen',
    '{{a}}: {{b}} needed, {{c}} in stock': '{{a}}: trenger {{b}}, har {{c}} på lager',
  })
  expect(await translateRefusal(words)).toBe(words)
  translations.changeLanguage('no')
  expect((await translateRefusal(words)).replaceAll(/\s/g, ' ')).toBe(told)
  translations.changeLanguage('en')
})
