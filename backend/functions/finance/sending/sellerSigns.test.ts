import { expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

it('shows customers by its own name, logo and color which company of a workspace bills them', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const own = { id: crypto.randomUUID(), workspace_id, entity_name: 'Kiln' }
  const kit = { brand_kit_id: crypto.randomUUID(), metadata: { brand_branding: { primary_color: '#1440c8' } } }
  const second = {
    id: crypto.randomUUID(),
    workspace_id,
    entity_name: 'Barro Claro',
    logo_url: 'barro/logo.png',
    ...kit,
  }
  await client.from('brand_kits').insert({ id: kit.brand_kit_id, workspace_id, name: 'Barro' }).throwOnError()
  // The first one is the workspace's own.
  for (const entity of [own, second]) await client.from('equity_entities').insert(entity).throwOnError()
  const seenOf = async (entity_id: string) => {
    const email = `${crypto.randomUUID()}@havn.example`
    const company = { id: crypto.randomUUID(), workspace_id, name: 'Havn', email }
    await client.from('hub_companies').insert(company).throwOnError()
    const items = [{ description: 'Plates', quantity: 1, unit_price: 40 }]
    const invoice = { id: crypto.randomUUID(), workspace_id, company_id: company.id, entity_id, items }
    await client.from('invoices').insert(invoice).throwOnError()
    await callFunction(client, 'send-invoice-email', { invoiceId: invoice.id })
    const link = (await sentTo(email))[0]?.link.href.split('/').at(-1)
    return (await callFunction(newVisitor(), 'public-invoice', { link, action: 'view' })).workspace
  }
  const logo = '/storage/v1/object/public/logos/barro/logo.png'
  expect(await seenOf(second.id)).toMatchObject({ name: 'Barro Claro', brand_logo_url: logo, color: '#1440c8' })
  expect(await seenOf(own.id)).toMatchObject({ name: 'Test kiln', brand_logo_url: null })
})

it('tells whoever got a credit note that it was voided', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const email = `${crypto.randomUUID()}@havn.example`
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Havn', email }
  await client.from('hub_companies').insert(company).throwOnError()
  const items = [{ description: 'Plates', quantity: 1, unit_price: 40 }]
  const credit = { id: crypto.randomUUID(), workspace_id, company_id: company.id, items }
  await client.from('credit_notes').insert(credit).throwOnError()
  const mail = { to: [email], subject: 'Credit note', message: 'Here it is', name: 'Credit note' }
  await callFunction(client, 'send-paper', { ...mail, kind: 'credit_note', id: credit.id })
  const link = (await sentTo(email))[0]?.link.href.split('/').at(-1)
  await client.from('credit_notes').update({ status: 'voided' }).eq('id', credit.id).throwOnError()
  const view = { link, kind: 'credit_note', action: 'view' }
  expect(await callFunction(newVisitor(), 'public-invoice', view)).toMatchObject({ status: 'voided' })
})
