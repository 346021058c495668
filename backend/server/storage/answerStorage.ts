import { callerOf, sessionEnded } from '~/backend/server/auth/tokens'
import type { Backend, Visit } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import { keepShort, readJson } from '~/backend/server/readText'
import { copyFiles } from './copyFiles'
import { download } from './download'
import { checkReadLink, type Reader, readerOfLink, signFile, writerOfLink } from './fileLinks'
import { listFiles, type ListRequest } from './listFiles'
import { signFiles } from './signFiles'
import { answerProblem, badRequest, notFound, problemOf, StorageProblem } from './storageProblem'
import { bucketOf, checkedPlace, findObject, type Place, type StoredObject } from './storedObject'
import { checkRight, upload } from './upload'

type Call = Visit & { caller: Caller; backend: Backend }

export async function answerStorage(visit: Visit, backend: Backend): Promise<Response> {
  try {
    const caller = callerOf(visit.request, backend.secrets.signingKey, visit.from)
    if (!caller) throw new StorageProblem(401, 'Unauthorized', sessionEnded)
    if (caller.role === 'anon') keepShort(visit.request)
    return await route({ ...visit, caller, backend })
  } catch (error) {
    const problem = problemOf(error)
    if (problem instanceof StorageProblem) return answerProblem(problem)
    throw error
  }
}

function pathOf(url: URL): string[] {
  try {
    return decodeURIComponent(url.pathname).split('/').slice(3)
  } catch {
    throw badRequest('The address cannot be read')
  }
}

async function route(call: Call): Promise<Response> {
  const { method } = call.request
  const isRead = method === 'GET' || method === 'HEAD'
  const [kind, ...path] = pathOf(call.url)
  // Pictures come in their own size: this backend does not scale them.
  const [action = '', ...rest] = kind === 'render' && isRead ? path.slice(1) : path
  if (kind !== 'object' && kind !== 'render') throw notFound()
  const place = () => checkedPlace(rest[0] ?? '', rest.slice(1).join('/'))
  const plainPlace = () => checkedPlace(action, rest.join('/'))

  if (isRead) {
    if (action === 'public') return readPublic(call, place())
    if (action === 'sign') return readByLink(call, place())
    if (action === 'info') return describe(await findAsCaller(call, place()))
    return readAsCaller(call, action === 'authenticated' ? place() : plainPlace())
  }
  if (action === 'upload') return uploadByLink(call, checkedPlace(rest[1] ?? '', rest.slice(2).join('/')))
  if (method === 'DELETE') return remove(call, action, rest)
  if (method === 'POST' && action === 'sign')
    return rest.length > 1 ? sign(call, place()) : signMany(call, rest[0] ?? '')
  if (method === 'POST' && action === 'list') return list(call, rest[0] ?? '')
  if (method === 'POST' && (action === 'move' || action === 'copy')) return transfer(call, action)
  if (method === 'POST' || method === 'PUT') return uploadAsCaller(call, plainPlace())
  throw notFound()
}

async function bodyOf<T>(request: Request): Promise<Partial<T>> {
  const body = await readJson(request, 1_000_000)
  if (typeof body !== 'object' || body === null) throw badRequest('The body is not a JSON object')
  return body as Partial<T>
}

const findAs = (caller: Caller, place: Place, { database }: Backend) =>
  database.transaction(caller, (sql) => findObject(sql, place))

const findAsCaller = ({ caller, backend }: Call, place: Place) => findAs(caller, place, backend)

async function readPublic({ request, url, backend }: Call, place: Place): Promise<Response> {
  const bucket = await bucketOf(backend.database, place.bucket)
  if (!bucket.public) throw notFound()
  return download(request, url, await findObject(backend.database, place), true, backend.files)
}

async function findForReader({ caller, opener }: Reader, place: Place, backend: Backend): Promise<StoredObject> {
  if (!opener) return findAs(caller, place, backend)
  const isLink = opener.relation === 'share_links'
  const open = isLink ? `select where is_link_live('file', $1)` : `select from ${opener.relation} where id = $1`
  const opened = await backend.database.transaction(caller, (sql) => sql.query(open, [opener.id]))
  if (opened.length === 0) throw notFound()
  return findObject(backend.database, place)
}

async function readByLink({ request, url, backend }: Call, place: Place): Promise<Response> {
  const token = url.searchParams.get('token') ?? ''
  const reader = readerOfLink(place, token, backend.secrets)
  if (!reader) checkReadLink(place, token, backend.secrets)
  const object = await (reader ? findForReader(reader, place, backend) : findObject(backend.database, place))
  return download(request, url, object, false, backend.files)
}

async function readAsCaller(call: Call, place: Place): Promise<Response> {
  return download(call.request, call.url, await findAsCaller(call, place), false, call.backend.files)
}

function describe({ id, name, version, bucket_id, metadata, user_metadata, created_at }: StoredObject): Response {
  const { size, mimetype, cacheControl, eTag, lastModified } = metadata
  const file = { size, content_type: mimetype, cache_control: cacheControl, etag: eTag, last_modified: lastModified }
  return Response.json({ id, name, version, bucket_id, ...file, metadata: user_metadata, created_at })
}

async function uploadAsCaller({ request, caller, backend }: Call, place: Place): Promise<Response> {
  const replace = request.method === 'PUT' || request.headers.get('x-upsert') === 'true'
  const { id } = await upload(request, { place, caller, replace }, backend)
  return Response.json({ Id: id, Key: `${place.bucket}/${place.name}` })
}

/** A link to upload is made by someone who may, and stores in that person's name. */
async function uploadByLink({ request, url, caller, backend }: Call, place: Place): Promise<Response> {
  const key = `${place.bucket}/${place.name}`
  if (request.method === 'POST') {
    const replace = request.headers.get('x-upsert') === 'true'
    await checkRight({ place, caller, replace }, backend)
    const token = signFile(place, 7200, backend.secrets, { caller, replace })
    return Response.json({ url: `/object/upload/sign/${key}?token=${token}` })
  }
  const writer = writerOfLink(place, url.searchParams.get('token') ?? '', backend.secrets)
  await upload(request, { place, ...writer, sender: caller }, backend)
  return Response.json({ Key: key })
}

async function sign(call: Call, { bucket, name }: Place): Promise<Response> {
  const { expiresIn = 0 } = await bodyOf<{ expiresIn: number }>(call.request)
  const [signedURL] = await signFiles({ ...call, bucket, names: [name], seconds: expiresIn }, call.backend)
  if (!signedURL) throw notFound()
  return Response.json({ signedURL })
}

async function signMany(call: Call, bucket: string): Promise<Response> {
  const { expiresIn = 0, paths = [] } = await bodyOf<{ expiresIn: number; paths: string[] }>(call.request)
  const links = await signFiles({ ...call, bucket, names: paths.map(String), seconds: expiresIn }, call.backend)
  return Response.json(
    links.map((signedURL, index) => ({
      path: paths[index],
      signedURL,
      error: signedURL ? null : 'Either the object does not exist or you do not have access to it',
    })),
  )
}

async function list({ request, caller, backend }: Call, bucket: string): Promise<Response> {
  const wanted = await bodyOf<ListRequest>(request)
  return Response.json(await backend.database.transaction(caller, (sql) => listFiles(sql, bucket, wanted)))
}

/** Answers with the files that went; those the caller may not delete stay, without a word, as rows do. */
async function remove({ request, caller, backend }: Call, bucket: string, path: string[]): Promise<Response> {
  const { prefixes } = path.length > 0 ? { prefixes: [path.join('/')] } : await bodyOf<{ prefixes: string[] }>(request)
  if (!Array.isArray(prefixes)) throw badRequest('prefixes must be a list of paths')
  const removed = await backend.database.transaction(caller, (sql) =>
    sql.query<StoredObject>('delete from storage.objects where bucket_id = $1 and name = any($2) returning *', [
      bucket,
      prefixes.map(String),
    ]),
  )
  await backend.files.remove(removed.map((object) => object.version))
  return Response.json(removed)
}

type Transfer = { bucketId: string; sourceKey: string; destinationKey: string; destinationBucket: string }

async function transfer(call: Call, action: 'move' | 'copy'): Promise<Response> {
  const { bucketId = '', sourceKey = '', ...to } = await bodyOf<Transfer>(call.request)
  const source = checkedPlace(bucketId, sourceKey)
  const target = checkedPlace(to.destinationBucket ?? bucketId, to.destinationKey ?? '')
  await bucketOf(call.backend.database, target.bucket)
  return action === 'move' ? move(call, source, target) : copy(call, source, target)
}

async function move({ caller, backend }: Call, source: Place, target: Place): Promise<Response> {
  const [moved] = await backend.database.transaction(caller, (sql) =>
    sql.query(
      `update storage.objects set bucket_id = $3, name = $4, updated_at = now()
       where bucket_id = $1 and name = $2 returning id`,
      [source.bucket, source.name, target.bucket, target.name],
    ),
  )
  if (!moved) throw notFound()
  return Response.json({ message: 'Successfully moved' })
}

async function copy({ caller, backend }: Call, source: Place, target: Place): Promise<Response> {
  const [id] = await copyFiles([{ source, target }], caller, backend)
  return Response.json({ Id: id, Key: `${target.bucket}/${target.name}` })
}
