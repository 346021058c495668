import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { it } from 'vitest'
import '~/packages/core/translations'
import { callFunction, newTeam } from '~/tools/testPeople'
import { LinkDoor } from './LinkDoor'

it('asks for the password of a link, hands on what it earns, and closes with the link', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const [design_id, id] = [crypto.randomUUID(), crypto.randomUUID()]
  await client.from('workspace_design_projects').insert({ id: design_id, workspace_id, name: 'Autumn' }).throwOnError()
  await client.from('design_share_links').insert({ id, workspace_id, design_id }).throwOnError()
  const { secret } = await callFunction(client, 'link-address', { kind: 'design', id, password: 'kiln' })

  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <LinkDoor kind="design" link={secret}>
        {({ link, grant }, openAgain) => (
          <button onClick={openAgain}>{link === secret && grant ? 'Behind the door' : 'Nothing'}</button>
        )}
      </LinkDoor>
    </QueryClientProvider>,
  )
  const user = userEvent.setup()
  const enter = async (password: string) => {
    await user.clear(await screen.findByLabelText('Password'))
    await user.type(screen.getByLabelText('Password'), password)
    await user.click(screen.getByRole('button', { name: 'Open' }))
  }
  await enter('clay')
  await screen.findByText('That is not the password')
  await enter('kiln')
  const page = await screen.findByRole('button', { name: 'Behind the door' })
  await client.from('design_share_links').update({ is_active: false }).eq('id', id).throwOnError()
  await user.click(page)
  await screen.findByText('This link no longer works')
})
