import { expect, it } from 'vitest'
import { repairBackgroundIds, repairElementIds } from './repairIds'

it('keeps a list whose elements all have ids, and gives ids to the others only', () => {
  const whole = [{ id: 'a' }, { id: 'b' }]
  expect(repairElementIds(whole)).toBe(whole)
  const [first, second, third] = repairElementIds([whole[0]!, { id: 7 }, { id: '' }])
  expect(first).toBe(whole[0])
  expect(second?.id).toMatch(/.{20}/)
  expect(third?.id).not.toBe(second?.id)
})

it('names backgrounds anew that share the old common id', () => {
  const page = (pageId: string, id?: string) => ({
    id: pageId,
    name: '',
    width: 1,
    height: 1,
    elements: [],
    background: { id },
  })
  const pages = [page('1', 'background'), page('2'), page('3', 'own')]
  repairBackgroundIds(pages)
  expect(new Set(pages.map(({ background }) => background.id)).size).toBe(3)
  expect(pages[0]?.background.id).not.toBe('background')
  expect(pages[2]?.background.id).toBe('own')
})
