import { expect, it } from 'vitest'
import { alterRule, asksOwnIdentity, asksPlatform, needsReview, toOwnIdentity, toPlatform } from './rules'

const own = {
  using:
    '((owner_id = auth.uid()) OR (id IN ( SELECT f.id FROM firings f WHERE (f.by = ( SELECT auth.uid() AS uid)))))',
  check: null,
}

it('moves every place of a rule to the identity of the platform, and back', () => {
  const moved = toPlatform(own, 'kiln_log')
  expect(moved.using).not.toContain('auth.uid()')
  expect([asksOwnIdentity(moved), asksPlatform(moved), asksOwnIdentity(own), asksPlatform(own)]).toEqual([
    false,
    true,
    true,
    false,
  ])
  // The database leaves out the quotes, and the schema where it is the usual one.
  for (const name of ['"kiln_log".platform_user()', 'kiln_log.platform_user()', 'platform_user()'])
    expect(toOwnIdentity({ using: moved.using!.replaceAll('"kiln_log".platform_user()', name), check: null })).toEqual(
      own,
    )
})

it.each([
  ["((auth.jwt() ->> 'email'::text) = email)", true],
  ['(CURRENT_USER = name)', true],
  ['(author = auth.uid())', false],
  ['(current_users > 3)', false],
])('says which rules a person should read first: %s', (using, isMarked) => {
  expect(needsReview({ using, check: null })).toBe(isMarked)
})

it('names tables and rules as they are, and only the parts that a rule has', () => {
  const rule = { table: 'Fi"rings', name: 'own rows', using: null, check: 'true' }
  expect(alterRule('kiln_log', rule, rule)).toBe(`alter policy "own rows" on "kiln_log"."Fi""rings" with check (true)`)
})
