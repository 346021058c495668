import 'fake-indexeddb/auto'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { fromBase64, toBase64 } from 'lib0/buffer'
import { simpleDiffString } from 'lib0/diff'
import { type ReactNode, useEffect } from 'react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { applyUpdate, Doc, encodeStateAsUpdate, UndoManager } from 'yjs'
import { text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { createSharedHistory } from '~/shared/editor/history/sharedHistory'
import { createObservable, useObservable } from '~/shared/editor/observable'
import { createDocumentSession } from '~/shared/editor/saving/documentSession'
import { lastSaveOf } from '~/shared/editor/saving/lastSaves'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { Colleagues } from '~/shared/editor/together/Colleagues'
import { openSharedDocument } from '~/shared/editor/together/openSharedDocument'
import { askProjects, callFunction, newTeam } from '~/tools/testPeople'
import { projectReader, useStoredProject } from './access/storedProject'
import { createDesignProject } from './createDesignProject'
import { fetchDesignProject } from './fetchDesignProject'
import { useOpenedProject } from './projects/useOpenedProject'
import type { Design } from '~/shared/drawing/stored/design'
import { saveAsProject } from './store/saveAsProject'
import { saveDesign } from './store/saveDesign'
import { readVersion } from '~/shared/editor/versions/versionsData'

// The smallest editor: its document is a text, in which several people write at once.
type Content = { text: string }

async function openText({ id, workspace_id, current_version = null, content }: Design) {
  const shared = await openSharedDocument({
    id,
    version: current_version,
    fill: (ydoc) => ydoc.getText().insert(0, (content as Content | undefined)?.text ?? ''),
  })
  const letters = shared.ydoc.getText()
  const written = createObservable(letters.toJSON())
  letters.observe(() => written.set(letters.toJSON()))
  const history = createSharedHistory(new UndoManager(letters), () => text('editor:history.write', 'Typing'))
  const replace = (next: Content) => {
    const { index, remove, insert } = simpleDiffString(written.get(), next.text)
    shared.ydoc.transact(() => {
      letters.delete(index, remove)
      letters.insert(index, insert)
    })
  }
  const session = createDocumentSession<Content>({
    id,
    workspaceId: workspace_id,
    editorType: 'text',
    version: current_version,
    shared,
    read: () => ({ text: written.get() }),
    replace,
    write: (next, basedOn, sharedLog) => saveDesign({ id, workspace_id, current_version: basedOn, sharedLog }, next),
  })
  return { shared, written, history, replace, session }
}

type Props = { project: Design; open: Awaited<ReturnType<typeof openText>>; onReload: () => void }

function TextEditor({ project, open: { shared, written, history, replace, session }, onReload }: Props) {
  useEffect(() => session.start(), [session])
  const words = useObservable(written)
  const { undo } = history
  const { dialogs, ...named } = useOpenedProject({
    project,
    canManage: true,
    readVersion: readVersion<Content>,
    returnTo: replace,
    undo,
  })
  const keepAsCopy = async (id: string) => {
    await saveAsProject(id, `${project.name}, my version`, project, { text: words })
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
      actions={<Colleagues shared={shared} />}
      panels={[]}
      onPanel={() => undefined}
    >
      <textarea aria-label="Text" value={words} onChange={({ target }) => replace({ text: target.value })} />
      {dialogs}
    </EditorFrame>
  )
}

let id: string
let colleague: Awaited<ReturnType<typeof newTeam<'admin'>>>['people']['admin']
beforeEach(async () => {
  const { workspaceId, people } = await newTeam('editor', 'admin')
  colleague = people.admin
  const { session, userId } = people.editor
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspaceId, omnar_access_token: session.access_token })
  id = (await createDesignProject({ name: 'Note', workspace_id: workspaceId, project_type: 'photo' })).id
})

async function open() {
  const project = await fetchDesignProject(id)
  if (!project) throw new Error('The project is gone')
  const opened = await openText(project)
  const page = render(
    <QueryClientProvider client={new QueryClient()}>
      <MemoryRouter>
        <TextEditor project={project} open={opened} onReload={() => undefined} />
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

it('brings back what a closed browser could not send', async () => {
  const { field, close } = await open()
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  write(field, 'Eight colours')
  close()
  await lastSaveOf(id)
  vi.restoreAllMocks()

  const next = await open()
  expect(next.field.value).toBe('Eight colours')
  await isSaved()
  expect(await fetchDesignProject(id)).toMatchObject({ content: { text: 'Eight colours' } })
})

it('reads a project again for its own editor, and then keeps it when everything else is read again', async () => {
  const queryClient = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  )
  const useOpened = ({ kind }: { kind: 'sheet' | 'photo' }) =>
    useStoredProject(id, kind, projectReader({ kind, read: () => ({}), readKept: () => ({}) }))
  const { result, rerender } = renderHook(useOpened, { wrapper, initialProps: { kind: 'sheet' } })
  await waitFor(() => expect(result.current.data).toEqual({ project: expect.objectContaining({ id }) }), patience)
  rerender({ kind: 'photo' })
  await waitFor(() => expect(result.current.data).toMatchObject({ stored: { project: { id } } }), patience)
  const readings = () => queryClient.getQueryState(['opened-project', id, 'photo'])?.dataUpdateCount
  await act(() => queryClient.invalidateQueries())
  expect(readings()).toBe(1)
  await act(() => result.current.refetch())
  expect(readings()).toBe(2)
})

it('lets two people write at once, of whom one saves', async () => {
  const { field } = await open()
  write(field, 'Six colours')
  await isSaved()
  const { client } = colleague
  const { log, update } = await callFunction(client, 'design-relay', { action: 'sync', designId: id })
  const theirs = new Doc()
  applyUpdate(theirs, fromBase64(update))

  // They have been here longer, so their page saves.
  const sender = { clientId: theirs.clientID, sessionId: 'theirs' }
  const channel = client.channel(`design:${id}`, { config: { private: true, presence: { key: 'theirs' } } })
  channel.on('broadcast', { event: 'yjs-update' }, ({ payload }) => applyUpdate(theirs, fromBase64(payload.update)))
  await new Promise((resolve) => channel.subscribe((status) => status === 'SUBSCRIBED' && resolve(status)))
  await channel.track({
    ...sender,
    log,
    since: 0,
    isReadOnly: false,
    user: { id: colleague.userId, name: 'Jonas Berg' },
  })
  await screen.findByRole('img', { name: 'Jonas Berg' }, patience)

  theirs.getText().insert(11, ' of glaze')
  write(field, 'Sixty colours')
  const change = toBase64(encodeStateAsUpdate(theirs))
  await callFunction(client, 'design-relay', { action: 'update', designId: id, log, ...sender, update: change })
  await waitFor(() => expect(field.value).toBe('Sixty colours of glaze'))
  await waitFor(() => expect(theirs.getText().toJSON()).toBe('Sixty colours of glaze'))
  await isSaved()
  expect(await fetchDesignProject(id)).toMatchObject({ current_version: 1, content: { text: 'Six colours' } })

  // Once they are gone, this page saves what both have written.
  await client.removeChannel(channel)
  await waitFor(
    async () => expect(await fetchDesignProject(id)).toMatchObject({ content: { text: 'Sixty colours of glaze' } }),
    patience,
  )
  await press('Undo: Typing')
  expect(field.value).toBe('Six colours of glaze')
})

it('goes on when a colleague saved at the same moment, though the server does not say so at once', async () => {
  const { field } = await open()
  write(field, 'Six colours')
  await isSaved()
  const { log } = await callFunction(colleague.client, 'design-relay', { action: 'sync', designId: id })
  const { fetch } = globalThis
  const isAsking = (init?: RequestInit) => typeof init?.body === 'string' && init.body.includes('"action":"sync"')
  const silent = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
    if (isAsking(init)) throw new TypeError('Failed to fetch')
    return fetch(address, init)
  })
  await askProjects(colleague, 'PATCH', { id, action: 'bump-version', shared_log: log })
  write(field, 'Seven colours')
  await waitFor(() => expect(screen.queryByText('Saved')).toBeNull())
  await waitFor(() => expect(silent.mock.calls.some(([, init]) => isAsking(init))).toBe(true), patience)
  await screen.findByText('Not saved yet', undefined, patience)
  vi.restoreAllMocks()
  write(field, 'Eight colours')
  await isSaved()
  expect(await fetchDesignProject(id)).toMatchObject({ content: { text: 'Eight colours' } })
})
