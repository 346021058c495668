import { expect, it } from 'vitest'
import { emailDomain, normalizeDomain } from '~/packages/core/customers/normalizeDomain'

it.each([
  ['https://www.Nordhem.example/shops?x=1', 'nordhem.example'],
  ['nordhem.example.', 'nordhem.example'],
  ['http://nordhem.example:8080', 'nordhem.example'],
  ['WWW.havn.example/', 'havn.example'],
  ['Nordhem Living', undefined],
  ['localhost', undefined],
  ['', undefined],
])('reads the domain of "%s"', (typed, domain) => {
  expect(normalizeDomain(typed)).toBe(domain)
})

it.each([
  ['ingrid@Nordhem.example', 'nordhem.example'],
  ['nordhem.example', undefined],
  ['ingrid@', undefined],
])('reads the domain of the mail address "%s"', (email, domain) => {
  expect(emailDomain(email)).toBe(domain)
})
