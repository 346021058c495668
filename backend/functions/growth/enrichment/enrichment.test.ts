import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'
import { factsOfSite, readCompanySite } from './readCompanySite'

it('finds the networks to which a page leads, and not its buttons to share', () => {
  const page = `<a href="https://twitter.com/share?url=x">Share</a><a href="https://x.com/havnbergen">X</a>
    <a href="https://no.linkedin.com/company/restaurant-havn/">LinkedIn</a><a href="tel:+4755555555">Call</a>`
  expect(factsOfSite(page, 'https://havn.example')).toMatchObject({
    twitter: 'https://x.com/havnbergen',
    linkedin: 'https://no.linkedin.com/company/restaurant-havn',
    phone: '+4755555555',
  })
})

it('reads a website where it has moved to, in its own letters, with the page that says how to reach them', async () => {
  const pages: Record<string, string> = {
    '/no/': '<title>Hjem | Café Rødt</title><a href="om-oss">Om oss</a><a href="/vare-kopper">Kopper</a>',
    '/no/om-oss': '<address>Storgata&nbsp;4, 0155&#32;Oslo</address><a href="mailto:hei@rodt.example">Skriv</a>',
  }
  const site = createServer(({ url = '' }, response) => {
    const page = pages[url]
    if (!page) return response.writeHead(302, { location: '/no/' }).end()
    response.writeHead(200, { 'content-type': 'text/html; charset=iso-8859-1' }).end(Buffer.from(page, 'latin1'))
  })
  await new Promise<void>((done) => site.listen(0, '127.0.0.1', done))
  const host = `localhost:${(site.address() as AddressInfo).port}`
  const { facts, pages: read } = await readCompanySite(host, (ip) => ip === '127.0.0.1').finally(() => site.close())
  expect(read).toEqual([`http://${host}/no/`, `http://${host}/no/om-oss`])
  expect(facts).toMatchObject({
    companyName: 'Café Rødt',
    address: 'Storgata 4, 0155 Oslo',
    email: 'hei@rodt.example',
  })
})

it('proposes what the website of a company says and its record does not', async () => {
  const { workspaceId, people } = await newTeam('editor', 'viewer')
  const companyId = crypto.randomUUID()
  const company = { id: companyId, workspace_id: workspaceId, name: 'Hotel Marés', notes: 'Pays late' }
  const { client } = people.editor
  await client.from('hub_companies').insert(company).throwOnError()
  const ask = (more = {}) => callFunction(client, 'enrich-company', { companyId, workspaceId, ...more })
  expect(await ask()).toEqual({ refused: 400 })
  const known = { website: 'https://www.mares.example', phone: '0550', email: 'hello@mares.example' }
  await client.from('hub_companies').update(known).eq('id', companyId).throwOnError()
  const fieldsOf = async (mode: string) => (await ask({ mode })).changes.map(({ field }: { field: string }) => field)
  expect(await fieldsOf('all')).toEqual(['phone', 'headquarters', 'social_linkedin'])
  expect(await fieldsOf('missing')).toEqual(['headquarters', 'social_linkedin'])
  const viewer = people.viewer.client
  expect(await callFunction(viewer, 'enrich-company', { companyId, workspaceId })).toEqual({ refused: 403 })
})
