import { expect, it } from 'vitest'
import type { Translate } from '~/packages/core/translations'
import { campaignTarget, draftLink, earlyAccessDraft, helpDraft } from './campaign'

const t = ((_key: string, english: string) => english) as Translate

// An absent message still takes up its own empty line, which is why the count stays at nine.
it('writes nine lines for help, also without a message', () => {
  const { body } = helpDraft(t, { name: 'Kari & Co', email: 'kari@people.example', issueType: 'signIn' })
  const lines = body.split('\n')
  expect(lines).toHaveLength(9)
  expect(lines.slice(0, 7)).toEqual([
    'Name: Kari & Co',
    'Email: kari@people.example',
    'Market Center: ',
    'Issue type: I cannot sign in',
    '',
    'Message:',
    '',
  ])
  // The ampersand in the name has to arrive as %26, or the mail link would end its body there.
  expect(draftLink({ subject: 'Help', body })).toContain('body=Name%3A%20Kari%20%26%20Co%0A')
})

it.each([
  [[], ['- Other']],
  [
    ['listings', 'marketing'],
    ['- Listings', '- Marketing'],
  ],
])('asks for early access to %j', (areas, lines) => {
  // Five lines precede the choices: name, email, market center, a blank and the question. The
  // slice therefore starts at 5 and takes as many lines as are expected.
  expect(
    earlyAccessDraft(t, { areas })
      .body.split('\n')
      .slice(5, 5 + lines.length),
  ).toEqual(lines)
})

it('leads back to the page of the campaign that belongs to where somebody is', () => {
  expect(campaignTarget('LOGIN_URL', '/brand/studio/tessaly/preview/support')).toBe(
    '/auth/login?redirect=%2Fbrand%2Fstudio%2Ftessaly%2Fpreview%2Fworkspace',
  )
  // Outside the preview a configured supportUrl would win, so this result rests on there being
  // none.
  expect(campaignTarget('SUPPORT_URL', '/brand/studio/tessaly/workspace')).toBe('/brand/studio/tessaly/support')
})
