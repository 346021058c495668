/*
 * Tests the drives from outside, through the same functions that the page calls: connecting,
 * reading files, and importing folders into the assets or the knowledge base. The tests share one
 * team and its workspace, so what one test imports is still there for the next, and their order
 * matters. An import only gets going when `runJobs` is called, which lets a test look at or stop a
 * job that is still waiting.
 */
import { beforeAll, expect, it } from 'vitest'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'

/**
 * An owner, an editor and a viewer of one workspace, so that a refusal comes from the role or from
 * whose connection it is, and not from being a stranger.
 */
const team = () => newTeam('owner', 'editor', 'viewer')
let place: Awaited<ReturnType<typeof team>>
beforeAll(async () => {
  place = await team()
})
type Who = 'owner' | 'editor' | 'viewer'

/** Connects a drive, and gives back how to ask for it. */
async function connect(service: string, who: Who = 'owner') {
  // Walks through the whole consent: ask for the address, agree there, and exchange the code that
  // comes back. The same `browser` value has to go with the first and the last step.
  const { workspaceId, people } = place
  const { client } = people[who]
  const browser = 'a secret of this browser'
  const { authUrl } = await callFunction(client, `${service}-oauth`, { action: 'get-auth-url', workspaceId, browser })
  // A new account for each call, so no two connections of these tests stand for the same account.
  const account = `${crypto.randomUUID()}@outside.example`
  // The redirect is not followed, because the code and the state are read from its `location`
  // header.
  const agreed = await fetch(`${authUrl}&account=${account}&answer=yes`, { redirect: 'manual' })
  const { searchParams } = new URL(agreed.headers.get('location')!)
  const back = { code: searchParams.get('code'), state: searchParams.get('state'), browser }
  const { connection } = await callFunction(client, `${service}-oauth`, { action: 'exchange-code', ...back })
  return { client, account, connectionId: connection.id }
}
const words = (content: string) => Buffer.from(content, 'base64').toString()

it.each([
  ['google-drive', 'google-drive-api', 'sketch', 'Bowl sketch.txt', 'A bowl, 18 cm wide'],
  [
    'google-drive',
    'google-drive-api',
    'prices',
    'Price list.xlsx',
    'Price list as application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ],
  ['dropbox', 'dropbox-api', 'id:celadon', 'Celadon.txt', 'Iron, 1.5 %'],
  ['onedrive', 'microsoft-drive-api', 'note', 'Note.txt', 'Buy cobalt'],
])('reads a file from %s through %s', async (service, api, fileId, name, content) => {
  const { client, connectionId } = await connect(service)
  const file = await callFunction(client, api, { action: 'download-file', connectionId, fileId })
  expect({ name: file.name, content: words(file.content) }).toEqual({ name, content })
  // The text of the exported sheet names the type it was exported as, so cutting off 'Price list
  // as ' leaves the expected MIME type.
  expect(file.mimeType).toBe(name.endsWith('.txt') ? 'text/plain' : content.replace('Price list as ', ''))
})

it('opens a drive to the person who connected it alone', async () => {
  const { client, connectionId } = await connect('dropbox')
  const list = { action: 'list-files', path: '', connectionId }
  // `has_more` and `cursor` are Dropbox's own words, which shows that the answer is passed on
  // without being translated.
  expect(await callFunction(client, 'dropbox-api', list)).toMatchObject({ has_more: true, cursor: 'second' })
  const { editor } = place.people
  // The editor belongs to the same workspace and names a connection that exists, and is still
  // refused, since `ownDrive` also compares the user.
  expect(await callFunction(editor.client, 'dropbox-api', list)).toEqual({ refused: 409 })
  const folders = [{ id: 'id:recipes', name: 'Recipes' }]
  const start = { action: 'start', jobId: crypto.randomUUID(), provider: 'dropbox', connectionId, folders }
  // Starting an import must refuse a borrowed connection as well, or the background job would read
  // the drive of somebody else.
  expect(await callFunction(editor.client, 'drive-import', { ...start, targetFolderId: null })).toEqual({
    refused: 409,
  })
  const access = { action: 'get-picker-access', connectionId }
  expect(await callFunction(editor.client, 'google-drive-api', access)).toEqual({ refused: 409 })
})

it('brings a folder over with those in it, once, and names the file that could not come', async () => {
  const { client, connectionId } = await connect('onedrive')
  const folders = [{ id: 'firings', name: 'Firings' }]
  const provider = 'onedrive'
  const wish = { connectionId, provider, folders, targetFolderId: null }
  // The one folder counted here is the one below 'Firings'. The finished job further down says 2,
  // because it counts 'Firings' itself too.
  expect(
    await callFunction(client, 'drive-import', { action: 'folder-stats', folderId: 'firings', provider, connectionId }),
  ).toMatchObject({ fileCount: 4, folderCount: 1 })
  // Sent twice, and chosen again a week later.
  const jobId = crypto.randomUUID()
  // Both calls carry the same job id, so the second must not add another import: the job still
  // ends with 4 files in total.
  await callFunction(client, 'drive-import', { action: 'start', jobId, ...wish })
  await callFunction(client, 'drive-import', { action: 'start', jobId, ...wish })
  await runJobs('import-drive-folders')
  const { data: job } = await client.from('drive_import_jobs').select().eq('id', jobId).single()
  // One unreadable file does not fail the job. 3 of the 4 files arrive, the fourth is named, and
  // the status is still 'completed'.
  expect(job).toMatchObject({
    status: 'completed',
    total_files: 4,
    imported_files: 3,
    imported_folders: 2,
    failed_files: ['Broken.txt'],
  })
  // A new job id makes this a real second import of the same folder, unlike the repeated call
  // above.
  await callFunction(client, 'drive-import', { action: 'start', jobId: crypto.randomUUID(), ...wish })
  await runJobs('import-drive-folders')

  const { data: files } = await client
    .from('assets')
    .select('name, folder:folders(name)')
    .eq('workspace_id', place.workspaceId)
  // Exactly three files after two imports: the second one made no copies. The whole workspace is
  // compared, so a test that adds assets has to come after this one.
  expect(files?.toSorted((a, b) => a.name.localeCompare(b.name))).toEqual([
    { name: 'Ash glaze.txt', folder: { name: 'Wood kiln' } },
    { name: 'Cone 6.txt', folder: { name: 'Firings' } },
    { name: 'Raku.txt', folder: { name: 'Firings' } },
  ])
  // The job has a row under the same id in `background_jobs`, and that one ends as 'done' even
  // though a file was left out.
  const { data: shown } = await client.from('background_jobs').select('status').eq('id', jobId).single()
  expect(shown?.status).toBe('done')
  const { data: news } = await client.from('notifications').select('message').eq('type', 'drive_import')
  // The second import may leave a message of its own, so this looks for one among several.
  expect(news).toContainEqual({ message: '3 of 4 files. Not imported: Broken.txt' })
})

it('brings nothing over for people who only look at files, nor after somebody stopped it', async () => {
  const viewer = await connect('onedrive', 'viewer')
  const folders = [{ id: 'firings', name: 'Firings' }]
  const start = (connectionId: string) => ({
    action: 'start',
    jobId: crypto.randomUUID(),
    provider: 'onedrive',
    folders,
    targetFolderId: null,
    connectionId,
  })
  // Viewers can connect a drive and still may not import from it: the refusal is 403 for the role,
  // not 409 for the connection.
  expect(await callFunction(viewer.client, 'drive-import', start(viewer.connectionId))).toEqual({ refused: 403 })
  const editor = await connect('onedrive', 'editor')
  const wish = start(editor.connectionId)
  await callFunction(editor.client, 'drive-import', wish)
  // The cancelling comes before `runJobs`, so the job is stopped while it waits, and running the
  // jobs afterwards must leave it at 0 files.
  await callFunction(editor.client, 'drive-import', { action: 'cancel', jobId: wish.jobId })
  await runJobs('import-drive-folders')
  const { data } = await editor.client
    .from('drive_import_jobs')
    .select('status, imported_files')
    .eq('id', wish.jobId)
    .single()
  expect(data).toEqual({ status: 'cancelled', imported_files: 0 })
})

it('brings a single file over that is too large for the browser', async () => {
  const { client, connectionId } = await connect('google-drive')
  // A single file travels in the same list as folders and is told apart by `isFile`.
  const folders = [{ id: 'sketch', name: 'Bowl sketch.txt', isFile: true }]
  const wish = { provider: 'google-drive', connectionId, folders, targetFolderId: null }
  await callFunction(client, 'drive-import', { action: 'start', jobId: crypto.randomUUID(), ...wish })
  await runJobs('import-drive-folders')
  const { data } = await client.from('assets').select('folder_id, size').eq('name', 'Bowl sketch.txt').throwOnError()
  // 'A bowl, 18 cm wide' is 18 bytes long, so the size proves that the whole content came over. No
  // target folder was given, hence `folder_id` is null.
  expect(data).toEqual([{ folder_id: null, size: 18 }])
})

it('brings a folder into the knowledge base, as the documents that can be read there', async () => {
  const { client, connectionId } = await connect('onedrive')
  const wish = {
    connectionId,
    provider: 'onedrive',
    folders: [{ id: 'firings', name: 'Firings' }],
    targetFolderId: null,
  }
  // Having `documentFolderId` in the request sends the files to the knowledge base; null stands
  // for its top level, while the imports above leave the field out.
  const start = (documentFolderId: string | null) =>
    callFunction(client, 'drive-import', { action: 'start', jobId: crypto.randomUUID(), ...wish, documentFolderId })
  // A folder id that was just made up belongs to nobody, and is refused before any job starts.
  expect(await start(crypto.randomUUID())).toEqual({ refused: 403 })
  await start(null)
  await runJobs('import-drive-folders')
  await start(null)
  await runJobs('import-drive-folders')
  const { data } = await client
    .from('rag_indexed_documents')
    .select('title, status, metadata, folder:document_folders(name)')
    .match({ workspace_id: place.workspaceId, entity_type: 'file' })
    .order('title')
    .throwOnError()
  // Two imports leave one document per file, and the folders of the drive have become document
  // folders. 'Broken.txt' is missing here as well.
  expect(data.map(({ title, folder }) => [title, folder?.name])).toEqual([
    ['Ash glaze.txt', 'Wood kiln'],
    ['Cone 6.txt', 'Firings'],
    ['Raku.txt', 'Firings'],
  ])
  // The row written by `bringDocument` holds no `storage_path`, so finding one shows that the
  // bytes were stored too.
  expect(data[0]).toMatchObject({ metadata: { visibility: 'internal', storage_path: expect.any(String) } })
})
