import { expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor } from '~/tools/testPeople'

it('shows a card to everybody until its person leaves, and counts who keeps it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { client, userId: user_id } = people.viewer
  const card = { workspace_id, user_id, display_name: 'Åse Lund', slug: `ase-${user_id}` }
  await client.from('digital_cards').insert(card).throwOnError()
  const call = (action: string) => callFunction(newVisitor(), 'public-card', { link: card.slug.toUpperCase(), action })

  expect(await call('view')).toMatchObject({ display_name: 'Åse Lund', workspace: {} })
  await call('add_contact')
  const { data } = await client.from('card_views').select('action').order('created_at').throwOnError()
  expect(data).toEqual([{ action: 'view' }, { action: 'add_contact' }])

  const left_at = new Date().toISOString()
  await people.owner.client.from('memberships').update({ left_at }).eq('user_id', user_id).throwOnError()
  expect(await call('view')).toMatchObject({ refused: 404 })
})

it('wears what its person chose, and else the colours and the logo of the company', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client, userId: user_id } = people.owner
  const p_branding = { primary_color: '#33483f', logo_url: 'https://halden.example/logo.svg' }
  await client.rpc('save_workspace_branding', { p_workspace_id: workspaceId, p_branding }).throwOnError()
  const card = { workspace_id: workspaceId, user_id, display_name: 'Åse Lund', slug: `look-${user_id}` }
  await client
    .from('digital_cards')
    .insert({ ...card, secondary_color: '#b4472e', primary_color: '', logo_url: 'https://halden.example/former.svg' })
    .throwOnError()
  expect(await callFunction(newVisitor(), 'public-card', { link: card.slug, action: 'view' })).toMatchObject({
    primary_color: '#33483f',
    secondary_color: '#b4472e',
    logo_url: 'https://halden.example/logo.svg',
  })
})
