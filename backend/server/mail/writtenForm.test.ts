import { expect, it, vi } from 'vitest'
import { readMail } from '~/backend/server/mail/readMail'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'
import { leavingForm, plainWords, writtenForm } from './writtenForm'

const look = { logo: 'https://halden.example/logo.png', color: '#ffe08a', postalAddress: () => 'Halden AS, Ovnsgata 4' }
const link = { label: 'Read & sign', href: 'https://zorvex.example/p/x?a=1&b=2' }

it('has a button in the place of an address, in colors that can be read, and says nothing twice', () => {
  const text = `Hello <Kari>\n\n${link.href}\n\nBest regards\nHalden`
  const html = writtenForm({ text, link }, look)
  expect(html).toMatch(/&lt;Kari&gt;|&#60;Kari&#62;/)
  expect(html).toMatch(/x\?a=1&(?:amp|#38);b=2" style="[^"]*background-color:#ffe08a;color:#111111[^"]*">Read &/)
  expect(html.split('/p/x?').length).toBe(2)
  expect(html.indexOf('Best regards<br>Halden')).toBeGreaterThan(html.indexOf('/p/x?'))
  expect(html).toContain('Halden AS, Ovnsgata 4')
  expect(plainWords({ text, link })).toBe(text)
  expect(plainWords({ text: 'Bonjour, voici notre offre pour vous.', link })).toMatch(/\s: https:\S+$/)
})

it.each([
  ['שלום, החשבונית מצורפת', 'lang="he" dir="rtl"'],
  ['Guten Tag, die Rechnung ist für Sie', 'lang="de" dir="ltr"'],
])('is read from the side of its language: %s', (text, attributes) => {
  expect(writtenForm({ text })).toContain(attributes)
})

it.each([
  [
    '<p>Four</p><img src="/a.png">',
    /^<div style="font-family:[^"]+"><p style="margin:[^"]+">Four<\/p><img style="max-width:100%[^"]*" src="https:\/\/x\.example\/a\.png"><\/div>$/,
  ],
  ['<p>Four</p><p></p><p>Six</p>', /Four<\/p><p style="[^"]+"><br><\/p>/],
  ['<!doctype html><html><p>Four</p></html>', /^<!doctype html><html><p>Four/],
])('leaves as it looked where it was written: %s', (html, leaving) => {
  expect(leavingForm(html, 'https://x.example')).toMatch(leaving)
})

it('leaves as the second company that writes, with its name, its logo and its address for answers', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const entity = { workspace_id, entity_name: 'Halden Japan', email: 'tokyo@halden.example', logo_url: 'x/tokyo.png' }
  const companies = () => backendItself().from('equity_entities')
  await companies().insert({ workspace_id, entity_name: 'Halden' }).throwOnError()
  const { data: second } = await companies().insert(entity).select('id').single().throwOnError()
  const email = `${crypto.randomUUID()}@kyoto.example`
  const contact = { id: crypto.randomUUID(), workspace_id, full_name: 'Aiko Mori', email }
  await client.from('hub_contacts').insert(contact).throwOnError()
  const items = [{ description: 'Plates', quantity: 1, unit_price: 40 }]
  const proposal = { id: crypto.randomUUID(), workspace_id, title: 'Plates', items, contact_id: contact.id }
  await client
    .from('hub_proposals')
    .insert({ ...proposal, entity_id: second.id })
    .throwOnError()
  await callFunction(client, 'send-proposal', { id: proposal.id, html: '<p>Plates</p>' })
  const mail = await vi.waitFor(async () => {
    const [raw] = await (await fetch(`${process.env.OUTSIDE_ADDRESS}/mail?to=${email}`)).json()
    expect(raw).toBeTruthy()
    return readMail(new TextEncoder().encode(raw))
  }, 15_000)
  expect(mail).toMatchObject({ from: { name: 'Halden Japan' }, replyTo: entity.email })
  expect(mail.html).toMatch(/<img src="https?:[^"]+\/logos\/x\/tokyo\.png"/)
})
