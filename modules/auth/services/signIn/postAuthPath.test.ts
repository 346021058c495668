/*
 * Checks which wishes survive as a path and which fall back to onboarding.
 */
import { expect, it } from 'vitest'
import { resolvePostAuthPath } from './postAuthPath'

/**
 * Handing in the place keeps the test free of the browser's location. The origin is one host under
 * the domain, so app.zorvex.example is a different origin and passes only through the domain
 * check.
 */
const place = { origin: 'https://halden.zorvex.example', domain: 'zorvex.example' }
const start = '/auth/onboarding'

it.each([
  ['/create/editor/7?page=2#note', '/create/editor/7?page=2#note'],
  ['https://app.zorvex.example/settings/team?tab=groups', '/settings/team?tab=groups'],
  ['https://app.zorvex.example//other.example/home', '/other.example/home'],
  ['//other.example/home', start],
  ['/\\other.example', start],
  ['https://zorvex.example.other.example/home', start],
  ['javascript:alert(1)', start],
  ['/auth/login?redirect=/home', start],
  ['/auth/confirm?onboarding=v2&preview=1', '/auth/confirm?onboarding=v2&preview=1'],
  ['/auth/accept-invite?token=7', '/auth/accept-invite?token=7'],
  ['', start],
  [null, start],
])('leads from %s to %s', (wanted, path) => {
  expect(resolvePostAuthPath(wanted, place)).toBe(path)
})
