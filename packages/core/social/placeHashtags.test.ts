import { expect, it } from 'vitest'
import { placeHashtags, type HashtagRule } from './placeHashtags'

const place = (rule: HashtagRule) =>
  placeHashtags({
    aiTags: ['#kiln', 'Glaze', 'cheap', '#Clay pots', ' ', 'cups'],
    brandAlways: ['#Halden', 'GLAZE'],
    banned: ['Cheap'],
    platform: 'instagram',
    rule,
  })

it.each<[HashtagRule, string[], string[]]>([
  [{ maxTags: 5, placement: 'split' }, ['Halden', 'GLAZE', 'kiln'], ['Claypots', 'cups']],
  [{ maxTags: 2, placement: 'first_comment' }, [], ['Halden', 'GLAZE']],
  [{ maxTags: 3, placement: 'caption' }, ['Halden', 'GLAZE', 'kiln'], []],
  [{ maxTags: 9, placement: 'split', captionTags: 20 }, ['Halden', 'GLAZE', 'kiln', 'Claypots', 'cups'], []],
])('places hashtags by %o', (rule, caption, firstComment) => {
  expect(place(rule)).toEqual({ all: [...caption, ...firstComment], caption, firstComment })
})
