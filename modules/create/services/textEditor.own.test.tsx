import 'fake-indexeddb/auto'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type ReactNode, useEffect, useState } from 'react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { createDocumentStore, isToSave } from '~/shared/editor/documentStore'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { createStepHistory } from '~/shared/editor/history/stepHistory'
import { useObservable } from '~/shared/editor/observable'
import { createDocumentSession, lastSaveOf } from '~/shared/editor/saving/documentSession'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { newTeam } from '~/tools/testPeople'
import { useStoredProject } from './access/OpenProject'
import { createDesignProject } from './createDesignProject'
import { fetchDesignProject } from './fetchDesignProject'
import { useOpenedProject } from './projects/useOpenedProject'
import type { Design } from './store/design'
import { saveAsProject } from './store/saveAsProject'
import { saveDesign } from './store/saveDesign'
import { readVersion } from './versions/versionsData'

// The smallest editor: its document is a text.
type Content = { text: string }
const typing = text('editor:history.write', 'Typing')

function openText({ id, workspace_id, current_version, content }: Design) {
  const store = createDocumentStore<Content, Content>((content as Content | undefined) ?? { text: '' }, {
    reduce: (now, actions) => actions.at(-1) ?? now,
  })
  const history = createStepHistory(store, { between: (_, to) => [to] })
  const replace = (next: Content) => void store.applyChange({ label: typing, actions: [next] }, 'person')
  const session = createDocumentSession<Content>({
    id,
    workspaceId: workspace_id,
    editorType: 'text',
    version: current_version ?? null,
    read: store.content.get,
    replace,
    write: (next, basedOn) => saveDesign({ id, workspace_id, current_version: basedOn }, next),
  })
  store.onChange(({ from }) => isToSave(from) && session.persistence.markDirty())
  return { store, history, replace, session }
}

function TextEditor({ project, onReload }: { project: Design; onReload: () => void }) {
  const [{ store, history, replace, session }] = useState(() => openText(project))
  useEffect(() => session.start(), [session])
  const content = useObservable(store.content)
  const { undo } = history
  const { dialogs, ...named } = useOpenedProject({
    project,
    canManage: true,
    readVersion: readVersion<Content>,
    returnTo: replace,
    undo,
  })
  const keepAsCopy = async (id: string) => {
    await saveAsProject(id, `${project.name}, my version`, project, store.content.get())
    return `/create/text?design=${id}`
  }
  const banner = <SessionBanner documentId={project.id} session={session} onLoad={onReload} keepAsCopy={keepAsCopy} />
  return (
    <EditorFrame
      {...named}
      backHref="/create/projects"
      saving={session}
      history={history}
      banner={banner}
      panels={[]}
      onPanel={() => undefined}
    >
      <textarea aria-label="Text" value={content.text} onChange={({ target }) => replace({ text: target.value })} />
      {dialogs}
    </EditorFrame>
  )
}

let id: string
beforeEach(async () => {
  const { workspaceId, people } = await newTeam('editor')
  const { session, userId } = people.editor
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspaceId, omnar_access_token: session.access_token })
  id = (await createDesignProject({ name: 'Note', workspace_id: workspaceId, project_type: 'photo' })).id
})

async function open() {
  const project = await fetchDesignProject(id)
  if (!project) throw new Error('The project is gone')
  const page = render(
    <QueryClientProvider client={new QueryClient()}>
      <MemoryRouter>
        <TextEditor project={project} onReload={() => undefined} />
      </MemoryRouter>
    </QueryClientProvider>,
  )
  return { close: page.unmount, field: screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Text' }) }
}

const write = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } })
const patience = { timeout: 8000 }
const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }, patience))
const isSaved = () => waitFor(() => expect(screen.getByText('Saved')).toBeTruthy(), patience)

it('saves what is written, and brings earlier versions back as a step that can be undone', async () => {
  const { field } = await open()
  write(field, 'Six colours')
  await isSaved()
  write(field, 'Seven colours')
  await press('Undo: Typing')
  expect(field.value).toBe('Six colours')
  await press('Redo: Typing')
  await isSaved()

  await press('Note')
  const versions = await screen.findByRole('menuitem', { name: 'Versions' })
  // The sheet is fetched when it is first opened.
  await act(async () => userEvent.click(versions))
  await press('Restore “Version 1”')
  await waitFor(() => expect(field.value).toBe('Six colours'))
  await press('Undo: Typing')
  expect(field.value).toBe('Seven colours')
})

it('offers what a closed browser could not save', async () => {
  const { field, close } = await open()
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  write(field, 'Eight colours')
  close()
  await lastSaveOf(id)
  vi.restoreAllMocks()

  const next = await open()
  await press('Restore')
  expect(next.field.value).toBe('Eight colours')
  await isSaved()
  expect(await fetchDesignProject(id)).toMatchObject({ content: { text: 'Eight colours' } })
})

it('keeps what is open when everything else is read again, as after a lost connection', async () => {
  const queryClient = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => useStoredProject(id), { wrapper })
  await waitFor(() => expect(result.current.data).toMatchObject({ id }), patience)
  const readings = () => queryClient.getQueryState(['opened-project', id])?.dataUpdateCount
  await act(() => queryClient.invalidateQueries())
  expect(readings()).toBe(1)
  await act(() => result.current.refetch())
  expect(readings()).toBe(2)
})
