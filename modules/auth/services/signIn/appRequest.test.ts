import { expect, it } from 'vitest'
import { addressForApp, appRequestIn } from './appRequest'

const origin = 'https://app.zorvex.example'
const tokens = { access_token: 'a', refresh_token: 'r', expires_in: '3600' }
const withTokens = '#access_token=a&refresh_token=r&expires_in=3600&token_type=bearer&type=sso'

it.each([
  ['callback=https://shop.example/sso&app=shop', `https://shop.example/sso${withTokens}`],
  [
    'callback=https://havn.zorvex.example&redirect=/home?tab=2',
    `https://havn.zorvex.example/auth/sso-callback?redirect=%2Fhome%3Ftab%3D2${withTokens}`,
  ],
  ['app=shop&return_to=https://shop.example/start', 'https://shop.example/start'],
  ['app=shop&return_to=https://shop.example/start&return_with_tokens=1', `https://shop.example/start${withTokens}`],
  [`app=shop&return_to=${origin}/functions/v1/mail&return_with_tokens=1`, `${origin}/functions/v1/mail`],
  [`callback=${origin}&redirect=/home`, undefined],
  ['redirect=/home', undefined],
])('takes a person who came with "%s" to %s', (query, address) => {
  const request = appRequestIn(new URLSearchParams(query), origin)
  expect(request && addressForApp(request, tokens)).toBe(address)
})
