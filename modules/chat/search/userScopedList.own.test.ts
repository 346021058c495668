import { expect, it } from 'vitest'
import { localText } from '~/packages/db/textStore'
import { readUserScopedList, writeUserScopedList } from './userScopedList'

it('hands a list from before people had their own to the first one, without what has no words', () => {
  localText.set('recent-search:chat', JSON.stringify([{ label: 'glaze' }, { label: ' ' }, null]))
  expect(readUserScopedList('maya')).toEqual([{ label: 'glaze' }])
  expect(readUserScopedList('jonas')).toEqual([])
  writeUserScopedList([{ label: 'kiln' }], 'jonas')
  expect(readUserScopedList('maya')).toEqual([{ label: 'glaze' }])
  localText.set('recent-search:chat:maya', 'no list')
  expect(readUserScopedList('maya')).toEqual([])
})
