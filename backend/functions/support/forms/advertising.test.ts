import { expect, it } from 'vitest'
import type { ContactFormField } from '~/packages/core/forms/contactForm'
import { advertisedWords } from './advertising'

const fields = [
  { id: 'a', key: 'name', type: 'text', label: 'Name' },
  { id: 'b', key: 'message', type: 'textarea', label: 'Message' },
] as ContactFormField[]

it.each([
  [
    '検索1位にします！今すぐ http://ads1.example をご覧ください。格安対策です',
    '検索位にします今すぐをご覧ください格安対策です',
  ],
  ['Rank No. 1 tomorrow: www.ads.example/7 for shops', 'ranknotomorrowforshops'],
  ['When will the teapot be back in stock? I would love to have one', null],
  ['My portfolio: https://kari.example', null],
])('knows %s by %s', (message, words) => {
  expect(advertisedWords(fields, { name: 'https://kari.example', message })).toBe(words)
})
