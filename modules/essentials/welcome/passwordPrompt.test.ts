import type { User } from '@supabase/supabase-js'
import { expect, it } from 'vitest'
import { localText } from '~/packages/db/textStore'
import { mayOfferPassword, tokenSignInMethod } from './passwordPrompt'

const token = (...methods: string[]) => `.${btoa(JSON.stringify({ amr: methods.map((method) => ({ method })) }))}.`

it.each([
  [['password', 'otp'], 'otp'],
  [['password', 'totp'], 'password'],
  [['oauth', 'totp'], 'oauth'],
  [[], 'unknown'],
])('takes a session by %o for one by %s', (methods, method) => {
  expect(tokenSignInMethod(token(...methods))).toBe(method)
})

const now = new Date('2026-12-23T10:00:00Z')
const day = (ago: number) => new Date(now.getTime() - ago * 86_400_000).toISOString()
const snoozed = (until: number) => JSON.stringify({ state: 'snoozed_until', until })

it.each([
  [{}, {}, null, true],
  [{ providers: ['email', 'google'] }, {}, null, false],
  [{}, { has_password: true }, null, false],
  [{}, { password_prompt_never: true }, null, false],
  [{}, { password_prompt_dismissed_at: day(13) }, null, false],
  [{}, { password_prompt_dismissed_at: day(15) }, null, true],
  [{}, {}, '{"state":"never"}', false],
  [{}, {}, snoozed(now.getTime() + 1), false],
  [{}, {}, snoozed(now.getTime() - 1), true],
])('with %o, %o and %s it offers a password: %s', (app_metadata, user_metadata, record, isOffered) => {
  const user = { id: '7', app_metadata, user_metadata } as unknown as User
  const store = { ...localText, get: () => record }
  expect(mayOfferPassword(user, 'otp', now, store)).toBe(isOffered)
  expect(mayOfferPassword(user, 'password', now, store)).toBe(false)
})
