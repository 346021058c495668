import { expect, it } from 'vitest'
import { drawCampaignMail } from './campaignMail'
import { unknownFields } from './personalizeText'
import { buildRichSignature, buildSenderMergeFields, fillSenderText } from './senderFields'

const priya = {
  display_name: 'Priya <b>Raman</b>',
  phone: '+47 22 33 44 55',
  job_title: 'Sales & marketing',
  linkedin_url: 'javascript:alert(1)',
  meeting_link: 'https://meet.example/priya?a=1&b=2',
}

it('puts the person who sends a mail into it, and nothing of theirs becomes markup or runs', () => {
  const text = `<p>{{sender.name}}, {{ sender.job_title }} {sender.phone_link}{{sender.linkedin_button}}</p>
    <a href="{{sender.meeting_link}}" title="{{sender.rich_signature}}">Meet</a>`
  const mail = drawCampaignMail(
    text,
    { name: '{{sender.phone}}', email: null },
    {
      postalAddress: '',
      preferences: '#',
      sender: buildSenderMergeFields(priya),
    },
  )
  expect(mail).toContain('<p>Priya &lt;b&gt;Raman&lt;/b&gt;, Sales &amp; marketing <a href="tel:+4722334455"')
  expect(mail).toContain('<a href="https://meet.example/priya?a=1&amp;b=2" title="">Meet</a>')
  expect(mail).not.toContain('javascript')
})

it('says nothing of a sender who is not known', () => {
  expect(new Set(Object.values(buildSenderMergeFields()))).toEqual(new Set(['']))
  expect(Object.keys(buildSenderMergeFields())).toHaveLength(16)
})

it('writes plain words into subjects, and leaves links out there', () =>
  expect(fillSenderText('{{sender.job_title}}: {{sender.rich_signature}}', buildSenderMergeFields(priya))).toBe(
    'Sales & marketing: ',
  ))

it.each([
  [{ email: 'p@halden.example' }, /^<a href="mailto:p@halden\.example"[^>]*>p@halden\.example<\/a>$/],
  // The number is linked where it first stands.
  [
    { signature: 'Priya\n+47 1 or +47 1', phone: '+47 1' },
    /^Priya<br\/><a href="tel:\+471"[^>]*>\+47 1<\/a> or \+47 1$/,
  ],
])('signs with what is known of somebody', (profile, signature) =>
  expect(buildRichSignature(profile)).toMatch(signature),
)

it('knows these fields before a mail is sent', () =>
  expect(unknownFields('{{sender.name}} {{sender.rich_signature}} {{sender.shoe_size}}')).toEqual([
    '{{sender.shoe_size}}',
  ]))
