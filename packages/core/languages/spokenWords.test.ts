import { expect, it } from 'vitest'
import { sentencesOf } from './sentences'
import { joinWords, spokenWords } from './spokenWords'

it.each([
  ['Good  morning, you.', ['Good ', 'morning, ', 'you.']],
  ['今日は「お茶」です。', ['今日', 'は', '「お茶」', 'です。']],
  ['ร้านของเรา เปิดแล้ว', ['ร้าน', 'ของ', 'เรา ', 'เปิด', 'แล้ว']],
])('tells the words of %j apart', (text, words) => {
  expect(spokenWords(text)).toEqual(words)
})

it('joins words as their script writes them', () => {
  expect(joinWords(['Good', 'morning'])).toBe('Good morning')
  expect(joinWords(['今日', 'は', '晴れ。', '明日も'])).toBe('今日は晴れ。明日も')
})

it.each([
  ['Two cups. One "mug." Done!', ['Two cups.', 'One "mug."', 'Done!']],
  ['開店です。お茶をどうぞ！？ はい。', ['開店です。', 'お茶をどうぞ！？', 'はい。']],
  ['「はい。」と言った。帰った。', ['「はい。」と言った。', '帰った。']],
])('finds the sentences of %j', (text, sentences) => {
  expect(sentencesOf(text)).toEqual(sentences)
})
