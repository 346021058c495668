import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { buildPreviewAnnouncement } from './buildPreviewAnnouncement'
import { SiteDownGate } from './SiteDownGate'

const outage = buildPreviewAnnouncement({ title: 'Zorvex is down', display_mode: 'site_down' })

it.each([
  ['/home', 'maya@halden.example', true, 'Zorvex is down'],
  ['/authors', 'maya@halden.example', true, 'Zorvex is down'],
  ['/auth/login', undefined, true, 'The page'],
  ['/auth/login', undefined, false, 'Zorvex is down'],
  ['/super-admin/users', 'maya@halden.example', true, 'The page'],
  ['/home', 'Robin@ZORVEX.example', true, 'The page'],
  ['/home', 'robin@zorvex.example.org', true, 'Zorvex is down'],
])('shows during an outage at %s to %s, with open doors: %s, "%s"', async (path, email, bypass, text) => {
  render(
    <QueryClientProvider client={new QueryClient()}>
      <MemoryRouter initialEntries={[path]}>
        <SiteDownGate
          override={outage}
          currentUserEmail={email}
          bypassForSuperAdmins={bypass}
          bypassEmailDomains={['zorvex.example']}
        >
          The page
        </SiteDownGate>
      </MemoryRouter>
    </QueryClientProvider>,
  )
  expect(await screen.findByText(text)).toBeTruthy()
})
