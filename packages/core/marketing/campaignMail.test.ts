import { expect, it } from 'vitest'
import { drawCampaignMail, drawCampaignText, linksOf, messageHtml, postalAddressOf } from './campaignMail'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { fillKnownFields, openFields, personalizeText, unknownFields } from './personalizeText'

it.each([
  ['Hello {{ Contact.First_Name }},', 'Ingrid Solberg', 'Hello Ingrid,'],
  [
    '{first_name} / {{first_name}} / {name} / {EMAIL}',
    'Ingrid Solberg',
    'Ingrid / Ingrid / Ingrid Solberg / i@nordhem.example',
  ],
  ['{contact.full_name} {{contact.email}}', '', 'there i@nordhem.example'],
  ['', 'Ingrid', ''],
  ['{first_name}', '$& {email}', '$&'],
])('fills %j for %j', (text, name, filled) => {
  expect(personalizeText(text, { name, email: 'i@nordhem.example' })).toBe(filled)
})

it.each([
  ['Hallo {{first_name}}, es ist soweit', 'Hallo, es ist soweit'],
  ['<p>{{first_name}}, es ist soweit</p>', '<p>Es ist soweit</p>'],
  ['{name}様、こんにちは', 'こんにちは'],
])('greets whoever is not known by name in the language of %j', (text, filled) => {
  const language = languageWritten(text)
  expect(personalizeText(text, { name: null, email: 'i@nordhem.example', language })).toBe(filled)
})

it.each([
  ['Hi {{first name}}, {{contact.first_name}} and {city}', ['{{first name}}', '{city}']],
  ['{{ contact.email }} {name} {{unsubscribe_url}} {} {1, 2}', []],
])('names fields that nothing fills in %j', (text, unknown) => expect(unknownFields(text)).toEqual(unknown))

it('leaves the fields of a single mail open until it is known for whom they are, and names them', () => {
  const text = 'Hi {{contact.first_name}}, order {{order}} for {{contact.email}}'
  const filled = fillKnownFields(text, { name: null, email: 'i@nordhem.example' })
  expect(filled).toBe('Hi {{contact.first_name}}, order {{order}} for i@nordhem.example')
  expect(openFields(filled)).toEqual(['{{contact.first_name}}', '{{order}}'])
  expect(openFields(fillKnownFields(filled, { name: 'Ingrid Solberg', email: null }))).toEqual(['{{order}}'])
})

it('keeps typed words and the names of strangers from becoming markup', () => {
  const html = messageHtml('If a < b, {name}:\nsee https://halden.example/?a=1&b=2.')
  expect(html).toContain('a &lt; b')
  expect(html).toContain(':<br/>see')
  expect(linksOf(html)).toEqual(['https://halden.example/?a=1&b=2'])
  const around = {
    postalAddress: 'Kiln & Co',
    preferences: 'https://us.example/p',
    linkTo: (place: number) => `https://us.example/${place}`,
  }
  const mail = drawCampaignMail(html, { name: '<a href="https://evil.example">x</a>', email: null }, around)
  expect(mail).not.toContain('<a href="https://evil')
  expect(mail).toContain('<a href="https://us.example/0">https://halden.example/?a=1&amp;b=2</a>')
  expect(mail).toContain('Kiln &amp; Co')
})

it.each([
  ['<p>The kiln is open again, and you can watch.</p>', 'en'],
  ['<style>a.the{}</style><p>Ovnen er i gang igjen, og du kan se på.</p>', 'no'],
  ['<p>Bonjour {{contact.first_name}}, répondez ici : https://havn.example/gala-du-12</p>', 'fr'],
  ['<p>Der Ofen brennt wieder, und du bist eingeladen.</p>', 'de'],
  ['<p>El horno está encendido y puedes verlo con nosotros.</p>', 'es'],
  ['<p>O forno está aceso e você pode ver com a gente.</p>', 'pt'],
  ['<p>窯に火が入りました。Halden Ceramics</p>', 'ja'],
  ['<p>Печь снова горит</p>', 'ru'],
  ['<p>Piec znowu działa i możesz go zobaczyć na miejscu.</p>', 'pl'],
  ['<p>Ovnen er tændt igen, og I kan se med, når det sker af sig selv.</p>', 'da'],
  ['<p>Ο φούρνος άναψε ξανά</p>', 'el'],
  ['<p>Halden Ceramics: התנור פועל שוב</p>', 'he'],
  ['<p>Havn, Oslo</p>', 'en'],
])('offers the choice of mails in the language of the mail: %s', (html, language) => {
  const mail = drawCampaignMail(html, null, { postalAddress: '', preferences: '#leave' })
  expect(mail).toContain(`<html lang="${language}" dir="${language === 'he' ? 'rtl' : 'ltr'}">`)
  expect(mail).toContain('href="#leave"')
})

it('sends the text that somebody wrote, with the reader and the way to leave', () => {
  const text = 'Hello {{contact.first_name}}, the kiln is open.\n{{unsubscribe_url}}'
  const around = { postalAddress: 'Kiln & Co', preferences: 'https://us.example/p' }
  expect(drawCampaignText(text, { name: 'Ingrid Solberg', email: null }, around)).toBe(
    'Hello Ingrid, the kiln is open.\nhttps://us.example/p\n\nKiln & Co',
  )
})

it('draws a designed mail with what it lacks, and nothing twice', () => {
  const around = {
    postalAddress: 'Halden Ceramics AS, Ovnsgata 4, 0556 Oslo, Norway',
    preferences: 'https://us.example/p',
  }
  const draw = (end: string) =>
    drawCampaignMail(
      `<div style="color:red;background-color:#f4ead9"><table role="presentation"><tr><td class="mail-column">The kiln is open</td></tr></table>${end}</div>`,
      null,
      around,
    )
  const bare = draw('')
  expect(bare).toMatch(/@media[^<]*\.mail-column\{display:block!important/)
  expect(bare).toContain('<body style="margin:0;padding:0;background-color:#f4ead9">')
  const whole = draw('<p>Halden Ceramics<br>Ovnsgata&nbsp;4</p><a href="{{unsubscribe_url}}">Leave</a>')
  for (const mail of [bare, whole]) {
    expect(mail.match(/Ovnsgata/g)).toHaveLength(1)
    expect(mail.match(/us\.example\/p/g)).toHaveLength(1)
  }
})

it('says where the company is as people write it, whatever its settings keep of the country', () => {
  const details = { address_line1: 'Ovnsgata 4', postal_code: '0556', city: 'Oslo' }
  const written = 'Halden Ceramics, Ovnsgata 4, 0556 Oslo, Norway'
  expect(postalAddressOf({ ...details, country: 'NO' }, 'Halden Ceramics', 'en')).toBe(written)
  expect(postalAddressOf({ ...details, country: 'Norway' }, 'Halden Ceramics', 'en')).toBe(written)
  expect(postalAddressOf({ ...details, country: 'NO' }, 'Halden Ceramics', 'de')).toMatch(/Norwegen$/)
})

it('brings the typefaces of a designed mail in a sheet of their own', () => {
  const face = "@font-face{font-family: 'Golos Text'; src: url('https://us.example/golos.woff2')}"
  const body = '<table role="presentation"><tr><td>Hi</td></tr></table>'
  const around = { postalAddress: 'Kiln, Oslo', preferences: 'https://us.example/p' }
  const mail = drawCampaignMail(`<style>${face}</style>${body}`, null, around)
  expect(mail).toContain(`<style>@media screen{${face}}</style>`)
  expect(mail.slice(mail.indexOf('<body'))).not.toContain('font-face')
  expect(drawCampaignMail(body, null, around).match(/<style>/g)).toHaveLength(1)
})
