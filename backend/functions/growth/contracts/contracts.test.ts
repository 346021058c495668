import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'

const paper = `Supply agreement
Valid from 14.05.2026 until 13.05.2027
Term: two years
Annual value: EUR 10,800.00
Payment: 30 days net
This contract renews automatically.`

it('reads the document of a contract, which whoever sees the contract opens', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client } = people.editor
  const [company_id, id] = [crypto.randomUUID(), crypto.randomUUID()]
  await client.from('hub_companies').insert({ id: company_id, workspace_id, name: 'Havn' }).throwOnError()
  const contract_document_url = `${workspace_id}/contracts/${id}/${crypto.randomUUID()}.txt`
  const files = client.storage.from('contracts')
  expect((await files.upload(contract_document_url, new Blob([paper], { type: 'text/plain' }))).error).toBeNull()
  const contract = { id, workspace_id, company_id, contract_name: 'Supply', contract_document_url }
  await client.from('hub_company_contracts').insert(contract).throwOnError()

  const { data } = await people.owner.client.storage.from('contracts').createSignedUrl(contract_document_url, 600)
  const sent = { url: data!.signedUrl, filename: 'Supply.txt', mimeType: 'text/plain' }
  const { text } = await callFunction(client, 'extract-document-text', sent)
  expect(await callFunction(client, 'ai-contract-extract', { text })).toEqual({
    fields: {
      contract_name: 'Supply agreement',
      contract_start: '2026-05-14',
      contract_end: '2027-05-13',
      term_months: 24,
      auto_renew: true,
      annual_value: 10_800,
      currency: 'EUR',
      payment_terms: '30 days net',
    },
    products: [],
    customFields: [],
    confidence: 'low',
  })
  for (const url of ['http://127.0.0.1/secret', sent.url.replace(/token=.*/, 'token=made-up')])
    expect(await callFunction(client, 'extract-document-text', { ...sent, url })).toEqual({ refused: 400 })

  const stranger = (await newTeam('owner')).people.owner.client
  expect((await stranger.from('hub_company_contracts').select().throwOnError()).data).toEqual([])
  expect((await stranger.storage.from('contracts').createSignedUrl(contract_document_url, 600)).data).toBeNull()
})
