import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { compareWords } from './compareWords'

it('sorts names by the language that is chosen, whatever the browser speaks', () => {
  const names = ['Zoe', 'Åse', 'Table 10', 'Table 9']
  translations.changeLanguage('no')
  expect(names.toSorted(compareWords)).toEqual(['Table 9', 'Table 10', 'Zoe', 'Åse'])
  translations.changeLanguage('en')
  expect(names.toSorted(compareWords)).toEqual(['Åse', 'Table 9', 'Table 10', 'Zoe'])
})
