import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, expect, it } from 'vitest'
import { resolveAssetWorkspace } from '~/shared/drawing/media/lookupDesignWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newPerson, newTeam } from '~/tools/testPeople'
import { createDesignProject } from './createDesignProject'
import { createWebsiteDesign } from './createWebsiteDesign'
import { docsProjectService } from '~/shared/editor/projects/docsProjectService'
import { fetchDesignProject } from './fetchDesignProject'
import { loadDesignById } from '~/shared/editor/projects/loadDesignById'
import { useDesignWorkspace } from './useDesignWorkspace'

const team = await newTeam('editor', 'auditor')
const stranger = await newPerson()

async function signIn({ session, userId }: typeof stranger) {
  await backendClient.auth.setSession(session)
  const { access_token: omnar_access_token } = session
  setOmnarSession({ user_id: userId, tenant_id: team.workspaceId, omnar_access_token })
}

beforeEach(() => signIn(team.people.editor))

it('makes a website that opens for its team and for nobody else', async () => {
  const { id = '' } = (await createWebsiteDesign('Halden Tableware')) ?? {}
  const record = { id, name: 'Halden Tableware', workspace_id: team.workspaceId }
  expect(await loadDesignById(id)).toEqual({ ...record, current_version: null })
  expect(await fetchDesignProject(id)).toMatchObject({ ...record, kind: 'website' })

  await signIn(team.people.auditor)
  expect(await createWebsiteDesign('Of somebody who may only look')).toBeNull()
  await signIn(stranger)
  expect(await loadDesignById(id)).toBeNull()
  expect(await fetchDesignProject(id)).toBeNull()
})

it('keeps documents for those who work in the workspace', async () => {
  const id = crypto.randomUUID()
  const letter = { id, name: 'Letter', content: '<p>Dear members</p>' }
  expect(await docsProjectService.create(letter)).toMatchObject({ id, workspace_id: team.workspaceId })
  const copy = { id: crypto.randomUUID(), copy_of: id, name: 'Letter, copy' }
  await docsProjectService.duplicate(copy)
  const agreement = { id: crypto.randomUUID(), name: 'Umowa 100% Łódź' }
  await docsProjectService.create(agreement)
  const found = async (search: string) => (await docsProjectService.list(search)).map((document) => document.id)
  expect(await found(' lodz  umowa')).toEqual([agreement.id])
  expect(await found('100% lodz')).toEqual([agreement.id])
  expect(await found('1%z')).toEqual([])
  await docsProjectService.trash(agreement.id)
  await docsProjectService.trash(id)
  expect(await docsProjectService.list()).toMatchObject([{ id: copy.id, productMode: 'document', word_count: 2 }])

  await signIn(team.people.auditor)
  await expect(docsProjectService.create({ ...letter, id: crypto.randomUUID() })).rejects.toMatchObject({ status: 403 })
  await signIn(stranger)
  expect(await docsProjectService.list()).toEqual([])
  expect(await docsProjectService.trash(copy.id)).toMatchObject({ deleted: [] })
})

it('gives the content of a photo as it was stored', async () => {
  const snapshot = { id: 'p1', name: 'Bottle', width: 60, height: 40, elements: [], format: 'photo-editor-v1' }
  const photo = { name: 'Bottle', workspace_id: team.workspaceId, product_mode: 'photo', width: 60, height: 40 }
  const { id } = await createDesignProject({ ...photo, pages: [snapshot] })
  expect(await fetchDesignProject(id)).toMatchObject({
    kind: 'photo',
    canvas_width: 60,
    content: { pages: [snapshot] },
  })
})

it('finds the workspace of a design from another one, also of a design that was not stored yet when first asked', async () => {
  const id = crypto.randomUUID()
  expect(await resolveAssetWorkspace({ designId: id })).toBeNull()
  await createDesignProject({ id, name: 'Cups', workspace_id: team.workspaceId })
  expect(await resolveAssetWorkspace({ designId: id })).toBe(team.workspaceId)
  expect(await resolveAssetWorkspace({ designId: id, explicit: 'another' })).toBe('another')

  await signIn(stranger)
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => useDesignWorkspace(id), { wrapper })
  await waitFor(() => expect(result.current.tenantId).toBe(team.workspaceId))
})
