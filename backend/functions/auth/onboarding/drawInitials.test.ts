import { expect, it } from 'vitest'
import { drawInitials, initialsOf } from './drawInitials'

it.each([
  ['Halden Ceramics AS', ['H', 'C']],
  ['<øre & lys>', ['Ø', 'L']],
  ['شركة النور', ['ش', 'ن']],
  ['מאפיית גליל', ['מ', 'ג']],
  ['株式会社みどり', ['み']],
  ['주식회사 한강 도예', ['한', '도']],
  ['เชียงใหม่ เซรามิก', ['ช', 'ซ']],
  ['हिमालय क्षेत्र', ['हि', 'क्षे']],
  ['কৃষ্ণ বেকারি', ['কৃ', 'বে']],
])('draws the first letters of %s as outlines', async (name, initials) => {
  expect(initialsOf(name)).toEqual(initials)
  expect((await drawInitials(name))('#fff', 200)).toMatch(/^<path [^<]* d="M[^<]{50,}"\/>$/)
})
