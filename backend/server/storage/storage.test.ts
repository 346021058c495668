import { expect, it } from 'vitest'
import type { Secrets } from '~/backend/server/backend'
import { readerOfLink, signReader } from './fileLinks'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { member, newTeam, newVisitor } from '~/tools/testPeople'

const address = process.env.TEST_BACKEND ?? ''
const maya = await member('maya')
const jonas = await member('jonas')
const ida = await member('ida')
const visitor = newVisitor()
const folder = `${halden}/${crypto.randomUUID()}`

it('keeps a file and gives it back, whole and in parts, to those who may see it', async () => {
  const files = maya.storage.from('assets')
  const path = `${folder}/first/Glaze notes (1).txt`
  const text = 'feldspar, silica, kaolin'
  const stored = await files.upload(path, new Blob([text], { type: 'text/plain' }), { metadata: { kiln: 2 } })
  expect(stored).toMatchObject({ error: null, data: { path, fullPath: `assets/${path}` } })

  expect(await (await ida.storage.from('assets').download(path)).data?.text()).toBe(text)
  expect((await visitor.storage.from('assets').download(path)).error).toMatchObject({ statusCode: '404' })
  expect((await files.info(path)).data).toMatchObject({
    size: text.length,
    contentType: 'text/plain',
    metadata: { kiln: 2 },
  })

  const { data } = await files.createSignedUrl(path, 60, { download: 'notes.txt' })
  const part = await fetch(data?.signedUrl ?? '', { headers: { range: 'bytes=10-15' } })
  expect([part.status, await part.text()]).toEqual([206, 'silica'])
  expect(part.headers.get('content-range')).toBe(`bytes 10-15/${text.length}`)
  expect(part.headers.get('content-disposition')).toContain('notes.txt')
  const again = await fetch(data?.signedUrl ?? '', { headers: { 'if-none-match': part.headers.get('etag') ?? '' } })
  expect(again.status).toBe(304)
})

it('lets nobody replace, move or store what is not theirs', async () => {
  const path = `${folder}/owned.txt`
  await maya.storage.from('assets').upload(path, 'mine')
  const theirs = jonas.storage.from('assets')
  expect((await theirs.upload(path, 'no')).error).toMatchObject({ statusCode: '409' })
  expect((await theirs.upload(path, 'no', { upsert: true })).error).toMatchObject({ statusCode: '403' })
  expect((await theirs.move(path, `${folder}/stolen.txt`)).error).toMatchObject({ statusCode: '404' })
  expect((await theirs.upload(`${crypto.randomUUID()}/x.txt`, 'no')).error).toMatchObject({ statusCode: '403' })
  expect((await ida.storage.from('assets').upload(`${folder}/ida.txt`, 'no')).error).toMatchObject({
    statusCode: '403',
  })
  expect((await visitor.storage.from('assets').remove([path])).data).toEqual([])
  const own = maya.storage.from('assets')
  expect((await own.upload(path, 'mine again', { upsert: true })).error).toBeNull()
  expect(await (await own.download(path)).data?.text()).toBe('mine again')
})

it('lists folders and files, and moves, copies and removes them', async () => {
  const files = maya.storage.from('assets')
  const place = `${folder}/list`
  for (const name of ['b.txt', 'a.txt', 'deep/c.txt']) await files.upload(`${place}/${name}`, name)
  const names = async () => (await files.list(place)).data?.map(({ id, name }) => (id ? name : `${name}/`))
  expect(await names()).toEqual(['deep/', 'a.txt', 'b.txt'])
  expect((await files.list(place, { search: 'B' })).data).toHaveLength(1)
  await files.move(`${place}/b.txt`, `${place}/moved.txt`)
  await files.copy(`${place}/a.txt`, `${place}/copy.txt`)
  expect((await files.remove([`${place}/a.txt`, `${place}/absent.txt`])).data).toHaveLength(1)
  expect(await names()).toEqual(['deep/', 'copy.txt', 'moved.txt'])
  expect(await (await files.download(`${place}/copy.txt`)).data?.text()).toBe('a.txt')
})

it('takes a file through a link that somebody with the right made', async () => {
  const path = `${folder}/from-phone.png`
  const { data } = await maya.storage.from('assets').createSignedUploadUrl(path)
  const elsewhere = visitor.storage.from('assets')
  const photo = new Blob([new Uint8Array(300_000).fill(7)], { type: 'image/png' })
  expect((await elsewhere.uploadToSignedUrl(`${folder}/other.png`, data?.token ?? '', photo)).error).not.toBeNull()
  expect((await elsewhere.uploadToSignedUrl(path, data?.token ?? '', photo)).error).toBeNull()
  expect((await maya.storage.from('assets').download(path)).data?.size).toBe(300_000)
  const { error } = await visitor.storage.from('assets').createSignedUploadUrl(path)
  expect(error).toMatchObject({ statusCode: '403' })
})

it('opens uploaded pages in a sandbox, and serves no script of theirs', async () => {
  const files = maya.storage.from('brand-assets')
  const headersOf = async (name: string, type: string) => {
    const path = `${folder}/${name}`
    await files.upload(path, new Blob(['<script>alert(1)</script>'], { type }))
    return (await fetch(files.getPublicUrl(path).data.publicUrl)).headers
  }
  expect((await headersOf('page.html', 'text/html')).get('content-security-policy')).toBe('sandbox')
  expect((await headersOf('mark.svg', 'IMAGE/SVG+XML')).get('content-security-policy')).toBe('sandbox')
  for (const type of ['application/javascript', 'text/jscript', 'text/livescript']) {
    expect((await headersOf(`${type}.js`, type)).get('content-type')).toContain('text/plain')
  }
  const disguised = await headersOf('picture.png', 'image/png, text/html')
  expect(disguised.get('content-type')).toBe('application/octet-stream')
  expect(disguised.get('content-security-policy')).toBe('sandbox')
})

it.each(['../../secrets.json', 'a/../../b', 'a//b', 'snow\u2603.txt', 'a%00b'])('refuses the path %j', async (name) => {
  const token = (await maya.auth.getSession()).data.session?.access_token
  const encoded = encodeURIComponent(`${folder}/${name}`)
  const answer = await fetch(`${address}/storage/v1/object/assets/${encoded}`, {
    method: 'POST',
    body: 'x',
    headers: { authorization: `Bearer ${token}` },
  })
  expect(answer.status).toBe(400)
})

it('refuses a file above the size of its bucket', async () => {
  const path = `${sampleId('Maya Okafor')}/large.png`
  const { error } = await maya.storage.from('avatars').upload(path, new Blob([new Uint8Array(51 * 1024 * 1024)]))
  expect(error).toMatchObject({ statusCode: '413' })
})

const picture = (bucket: string, name: string, type: string) =>
  maya.storage.from(bucket).upload(`${halden}/${crypto.randomUUID()}${name}`, new Blob(['x'], { type }))

it.each(['document-images', 'home-assets'])('lets nobody else take away a picture in %s', async (bucket) => {
  const { data: stored } = await picture(bucket, '.png', 'image/png')
  const removeAs = (person: typeof maya) => person.storage.from(bucket).remove([stored?.path ?? ''])
  expect((await removeAs(ida)).data).toEqual([])
  expect((await removeAs(maya)).data).toHaveLength(1)
})

it('takes only pictures for documents', async () => {
  expect((await picture('document-images', '.html', 'text/html')).error).toMatchObject({ statusCode: '415' })
})

it('links to a file for those who may see the record that names it, wherever it lies', async () => {
  const key = `${sampleId('Maya Okafor')}/${crypto.randomUUID()}.txt`
  await maya.storage.from('assets').upload(key, 'from my own folder')
  const linkFor = async (client: typeof maya) => {
    const { data } = await client.functions.invoke<{ url?: string }>('generate-signed-url', {
      body: { storage_key: key },
    })
    return data?.url
  }
  expect(await linkFor(jonas)).toBeUndefined()
  await maya
    .from('assets')
    .insert({ workspace_id: halden, name: 'Notes', metadata: { storageKey: key } })
    .throwOnError()
  expect(await (await fetch((await linkFor(jonas)) ?? '')).text()).toBe('from my own folder')
  expect(await linkFor(visitor)).toBeUndefined()

  const body = { storage_keys: [key, 'absent.txt'] }
  const { data } = await maya.functions.invoke<{ urls: Record<string, string> }>('generate-signed-urls-batch', { body })
  expect(Object.keys(data?.urls ?? {})).toEqual([key])
})

it('closes kept addresses to whoever has left, though not to who has only signed out', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const file = `${workspaceId}/plan.txt`
  await owner.client.storage.from('assets').upload(file, 'Clay')
  const { data } = await editor.client.storage.from('assets').createSignedUrl(file, 3e9)
  const open = async () => (await fetch(data?.signedUrl ?? '')).status
  await editor.client.auth.signOut()
  expect(await open()).toBe(200)
  await owner.client.from('memberships').delete().eq('user_id', editor.userId).throwOnError()
  expect(await open()).toBe(400)
})

it('asks who opens the pictures of a page from the next day on', () => {
  const secrets = { signingKey: 'kiln' } as Secrets
  const [place, caller, now] = [
    { bucket: 'assets', name: 'cup.png' },
    { role: 'authenticated', claims: {} } as const,
    Date.now(),
  ]
  const token = signReader(place, 7 * 86_400, secrets, { caller, openUntil: now / 1000 + 86_400 })
  const reader = (hours: number) => readerOfLink(place, token, secrets, new Date(now + hours * 3_600_000))?.caller.role
  expect([reader(23), reader(25), reader(24 * 8)]).toEqual(['service_role', 'authenticated', undefined])
})
