import { expect, it } from 'vitest'
import { freeOf } from '~/modules/videos/stage/addText'
import { breakLines } from '~/packages/core/languages/breakLines'
import type { VideoClip } from '~/modules/videos/model/film'
import { familiesOfWords } from './wordLines'

const widthOf = (words: string) => words.length

it.each([
  ['From clay to cup', 9, ['From clay', 'to cup']],
  ['Well-known glazes', 7, ['Well-', 'known', 'glazes']],
  ['A Donaudampfschifffahrt', 8, ['A Donaud', 'ampfschi', 'fffahrt']],
  ['One\n\nTwo', 9, ['One', '', 'Two']],
  ['ร้านของเราเปิดแล้ว', 10, ['ร้านของเรา', 'เปิดแล้ว']],
  ['本日開店。お茶をどうぞ', 4, ['本日開', '店。お茶', 'をどうぞ']],
  ['👩‍👩‍👧👩‍👩‍👧', 8, ['👩‍👩‍👧', '👩‍👩‍👧']],
])('breaks %j within %i letters', (text, room, lines) => {
  expect(breakLines(text, room, widthOf)).toEqual(lines)
})

it('finds room for a text below the others, then above them', () => {
  const place = (y: number, height = 20) => ({ x: 10, y, width: 80, height })
  expect(freeOf(place(40), [])).toBe(40)
  expect(freeOf(place(40), [place(40)])).toBe(62)
  expect(freeOf(place(40), [place(40), place(62)])).toBe(18)
  // Beside another one there is nothing to avoid.
  expect(freeOf({ ...place(40), width: 30 }, [{ ...place(40), x: 60 }])).toBe(40)
})

it.each([
  ['Inter, sans-serif', 'Inter,"Noto Scripts", sans-serif'],
  ['serif', '"Noto Scripts",serif'],
  ["'Sora','Noto Scripts',system-ui", "'Sora','Noto Scripts',system-ui"],
])('takes letters that %s lacks from the same typeface on every device', (fontFamily, families) => {
  expect(familiesOfWords({ fontFamily } as VideoClip)).toBe(families)
})
