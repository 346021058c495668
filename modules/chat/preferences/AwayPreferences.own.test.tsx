import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { AwayPreferences } from './AwayPreferences'

it('shows a reply as it was left when it is opened again', async () => {
  const { workspaceId, people } = await newTeam('editor')
  const { session, userId } = people.editor
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspaceId, omnar_access_token: session.access_token })
  const client = new QueryClient({ defaultOptions: { queries: { staleTime: 30_000 } } })
  const open = () =>
    render(
      <QueryClientProvider client={client}>
        <AwayPreferences />
      </QueryClientProvider>,
    )
  const user = userEvent.setup()
  const away = () => screen.findByRole('switch', { name: /^Reply while I am away/ })
  const { unmount } = open()
  await user.click(await away())
  await user.type(await screen.findByRole('textbox', { name: 'Reply' }), 'Back on Monday')
  await user.tab()
  const stored = async () => (await backendClient.from('chat_auto_responses').select('message, is_enabled')).data
  await waitFor(async () => expect(await stored()).toEqual([{ message: 'Back on Monday', is_enabled: true }]))
  unmount()

  open()
  expect((await away()).getAttribute('aria-checked')).toBe('true')
  expect(screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Reply' }).value).toBe('Back on Monday')
})
