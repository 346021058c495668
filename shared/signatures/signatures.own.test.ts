import { expect, it } from 'vitest'
import { composeSignatures } from '~/packages/core/mail/composeSignatures'
import { fillSignature } from '~/packages/core/mail/fillSignature'
import { splitSignature, withSignature } from '~/packages/core/mail/signatureBlock'
import { buildSignatureVariables } from '~/packages/core/mail/signatureVariables'
import { buildEmailSignatureHtml } from './emailSignature'
import { renderSignature } from './renderSignature'
import { signatureFor, toPersonalSignatureForm } from './signatures'

const profile = { first_name: 'Maya', last_name: 'Okafor', phone: '+47 22 33', website_url: 'halden.example' }
const variables = buildSignatureVariables(profile)

it('gives the name and leaves out lines for which there is nothing', () => {
  const filled = (html: string) => fillSignature(html, variables).replaceAll(' style="margin:0;"', '')
  expect(filled('<p><strong>{{full_name}}</strong><br>{{job_title}}, {{company}}<br>{{phone}}</p>')).toBe(
    '<p><strong>Maya Okafor</strong><br>+47 22 33</p>',
  )
  expect(filled('<p>{{job_title}}<br>{{phone}}</p><p><em>{{address}}</em></p><p>Call {{email}}</p>')).toBe(
    '<p>+47 22 33</p><p>Call </p>',
  )
  expect(filled('<a href="{{website}}">Web</a>')).toBe('<a href="https://halden.example">Web</a>')
})

it('takes what the profile says for text, and leads to the web, mail and telephones only', () => {
  const bad = {
    first_name: '<img src=x onerror=alert(1)>',
    job_title: '"><script>1</script>',
    linkedin_url: 'javascript:alert(1)',
    meeting_link: 'data:text/html,1',
  }
  const own = '<p>{{first_name}} <a href="{{linkedin_url}}" title="{{job_title}}">Me</a></p>'
  for (const source_type of ['auto', 'html'] as const) {
    const html = renderSignature({ ...toPersonalSignatureForm(), source_type, body_html: own }, { profile: bad })
    const page = new DOMParser().parseFromString(html, 'text/html')
    expect(page.querySelector('script, [onerror], [href*=":"]')).toBeNull()
    expect(page.body.textContent).toContain('<img src=x onerror=alert(1)>')
  }
})

it('names the mailbox that sends, not the address with which the person signs in', () => {
  const person = { ...profile, email: 'maya@home.example' }
  const html = renderSignature(toPersonalSignatureForm(), { profile: person, mailboxEmail: 'maya@halden.example' })
  expect(html).toContain('maya@halden.example')
  expect(html).not.toContain('home.example')
})

it.each([
  [
    ['append', 'prepend'],
    ['prepend', 'own', 'append'],
  ],
  [
    ['append', 'forced', 'prepend'],
    ['forced', 'prepend', 'append'],
  ],
  [['recommended'], ['own']],
  [[], ['own']],
])('puts the lines of the company in their order: %s', (modes, order) => {
  const policies = modes.map((enforce_mode) => ({ enforce_mode, body_html: enforce_mode }))
  expect(composeSignatures('own', policies, variables).match(/own|prepend|append|forced/g)).toEqual(order)
})

it('links the telephone in own words, and is one link where only an address is known', () => {
  expect(buildEmailSignatureHtml({ signature: 'Maya\n+47 22', phone: '+47 22' })).toMatch(
    /^Maya<br><a href="tel:\+4722"/,
  )
  expect(buildEmailSignatureHtml({ email: 'a@b.example' })).toMatch(
    /^<a href="mailto:a@b.example"[^>]*>a@b.example<\/a>$/,
  )
})

it('chooses the signature of the mailbox before the default one, and none where replies carry none', () => {
  const one = { is_active: true, is_default: false, mailbox_id: null, use_on_new: true, use_on_reply: false }
  const all = [one, { ...one, is_default: true }, { ...one, mailbox_id: 'support' }]
  expect(signatureFor(all, { mailboxId: 'support' })).toBe(all[2])
  expect(signatureFor(all, { mailboxId: 'maya' })).toBe(all[1])
  expect(signatureFor(all, { mailboxId: 'maya', isReply: true })).toBeUndefined()
})

it('tells the signature from the text, and gives both back', () => {
  const mail = withSignature('<p>Hi</p>', '<div>Maya</div>')
  expect(splitSignature(mail)).toEqual({ body: '<p>Hi</p>', signature: '<div>Maya</div>' })
  expect(splitSignature('<p>Hi</p>')).toEqual({ body: '<p>Hi</p>', signature: '' })
})
