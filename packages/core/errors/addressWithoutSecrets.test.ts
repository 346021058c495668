import { expect, it } from 'vitest'
import { addressWithoutSecrets } from './addressWithoutSecrets'

it.each([
  ['https://a.example/home#access_token=eyJ&refresh_token=x', 'https://a.example/home'],
  ['https://a.example/auth?code=123&next=%2Fhome', 'https://a.example/auth?code=&next=%2Fhome'],
  ['https://a.example/p/sign/k3y?signer=k3y', 'https://a.example/p/sign/-?signer='],
  ['/not-an-address?token=eyJ#here', '/not-an-address'],
])('takes the tokens out of %s', (address, safe) => {
  expect(addressWithoutSecrets(address)).toBe(safe)
})
