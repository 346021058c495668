/*
 * Checks the parts of flow editing that work without a screen: which keys the sections offer, how
 * texts and lists change in a definition, and how the key of a copy is chosen.
 */
import { expect, it } from 'vitest'
import { keyOfCopy } from '~/modules/operators/services/beginnings/copyKey'
import { confirmSection, transitionSection, verifySection, withText, withToggled } from './flowSections'

it('offers the texts of each screen under the keys that it reads', () => {
  // The shared prefix is cut off to keep the expected lists short. The order counts too, as it is
  // the order of the fields in the editor.
  const keys = [verifySection('creator-pass'), confirmSection('signup'), confirmSection('creator-pass')].map(
    ({ fields }) => fields.map(({ key }) => key.replace('onboarding_v2_', '')),
  )
  expect(keys).toEqual([
    ['verify_creator_pass_headline', 'verify_creator_pass_subcopy', 'verify_resend_creator_pass_p2'],
    [
      'confirm_signup_loading_headline_p2',
      'confirm_signup_loading_subcopy_p2',
      'confirm_signup_success_headline',
      'confirm_signup_success_subcopy_p2',
    ],
    [
      'confirm_creator_pass_loading_headline_p2',
      'confirm_creator_pass_loading_subcopy_p2',
      'confirm_creator_pass_success_headline_p2',
      'confirm_creator_pass_success_subcopy_p2',
    ],
  ])
  // Each phase adds three fields, so positions 2 to 4 run from the last field of phase 1 into the
  // first two of phase 2. That shows both the order within a phase and the step to the next.
  expect(
    transitionSection('signup')
      .fields.map(({ key }) => /phase.*/.exec(key)?.[0])
      .slice(2, 5),
  ).toEqual(['phase_1_subtitle', 'phase_2_eyebrow', 'phase_2_title'])
})

it('keeps nothing of a text that was emptied, nor a list that names everything', () => {
  const flow = withText({ version: 2 }, 'a', 'Hello')
  expect(flow).toEqual({ version: 2, copy: { a: 'Hello' } })
  expect(withText(flow, 'a', '').copy).toBeUndefined()
  const all = ['verify', 'confirm'] as const
  // No list stands for all, so taking one out leaves the others written down. Putting the missing
  // one back gives undefined again, and taking out the last one leaves an empty list, which
  // differs from no list.
  expect(withToggled(undefined, 'verify', all)).toEqual(['confirm'])
  expect(withToggled(['confirm'], 'verify', all)).toBeUndefined()
  expect(withToggled(['confirm'], 'confirm', all)).toEqual([])
})

// The first copy has no number and the second gets 2. Each row adds the key that the row before it
// produced.
it.each([
  [[], 'k_copy'],
  [['k_copy'], 'k_copy_2'],
  [['k_copy', 'k_copy_2'], 'k_copy_3'],
])('beside %j a copy is called %s', (taken, key) => {
  expect(keyOfCopy('k', taken)).toBe(key)
})
