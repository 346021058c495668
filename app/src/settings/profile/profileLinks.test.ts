import { expect, test } from 'vitest'
import { wrongLinks } from './profileLinks'

const none = {
  website_url: null,
  meeting_link: null,
  linkedin_url: null,
  twitter_url: null,
  instagram_url: null,
  facebook_url: null,
}

test.each([
  ['halden.example', null, true],
  ['https://halden.example/about', null, true],
  ['', 'https://halden.example', true],
  ['our page', 'our page', true],
  ['our page', null, false],
  ['mailto:anna@halden.example', null, false],
  ['javascript:alert(1)', null, false],
])('a website "%s" after "%s" may be saved: %s', (typed, stored, isFine) => {
  const wrong = wrongLinks({ ...none, website_url: typed }, { ...none, website_url: stored })
  expect(wrong).toEqual(isFine ? [] : ['website_url'])
})
