import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { mayHandOut } from './mayHandOut'
import { kindIn } from './projectKinds'
import { findProject, lockProject, waitingFile } from './projectRow'
import { thumbnailAddress, thumbnails } from './thumbnail'

/** A copy is there for its maker first. */
const unpublished = { status: null, has_unpublished_changes: false }

const needsApproval = (rule: unknown) => rule === 'restricted' || rule === 'restrict'

type Copy = { id: string; copy_of: string; name?: string }

/**
 * A project of its own with the content of another one. Versions, links and places on the web stay with the first. `others`
 * are columns in which the copy differs.
 */
export async function copyProject(call: FunctionCall, { id, copy_of, name }: Copy, others: object = {}) {
  const { asCaller, caller, backend } = call
  const source = await asCaller((sql) => lockProject(sql, copy_of))
  const { workspace_id, content_storage_key: key } = source
  const isThere = await asCaller((sql) => sql.query('select id from studio_projects where id = $1', [id]))
  if (isThere.length > 0) return asCaller((sql) => findProject(sql, id))

  if (!(await mayHandOut(call, copy_of, 'duplicate'))) {
    const isAsked = needsApproval(source.template_rules?.design_duplicate)
    const why = isAsked ? 'Somebody has to approve copies first' : 'The template does not allow copies'
    throw new FunctionProblem(403, why)
  }

  const files: Parameters<typeof copyFiles>[0] = []
  const copyIn = (bucket: string, from: string, to: string) =>
    files.push({ source: { bucket, name: from }, target: { bucket, name: to } })
  const content_storage_key = key && `${workspace_id}/${id}/${key.split('/').at(-1)}`
  if (key && content_storage_key) copyIn(contentBucketOf(source.kind), key, content_storage_key)
  const picture = source.thumbnail_url?.split('?')[0]?.split('/design-thumbnails/')[1]
  const thumbnail = picture && `${workspace_id}/${id}/thumbnail.${picture.split('.').at(-1)}`
  if (thumbnail) copyIn(thumbnails, picture, thumbnail)
  // A file of which pages or a text are still to be made goes along.
  const waiting = key ? undefined : (source.import_storage_key ?? waitingFile(source.content))
  const file = waiting && `${workspace_id}/${id}/${waiting.split('/').at(-1)}`
  if (waiting && file) copyIn(contentBucketOf(source.kind), waiting, file)
  const fresh = {
    current_version: null,
    is_unedited: false,
    public_slug: null,
    is_public: false,
    last_opened_at: null,
    trashed_at: null,
    is_archived: false,
    shared_film: null,
    shared_film_at: null,
    ...unpublished,
    ...(kindIn(source.stored_in).isPersonal && { is_for_team: false }),
  }
  const changes = {
    ...fresh,
    ...others,
    ...(waiting &&
      file &&
      (source.import_storage_key
        ? { import_storage_key: file }
        : { content: JSON.parse(JSON.stringify(source.content).replaceAll(waiting, file)) })),
    id,
    name: name ?? source.name,
    content_storage_key,
    thumbnail_url: thumbnail && thumbnailAddress(thumbnail),
  }
  await copyFiles(files, caller, backend, (sql) =>
    sql.query('call copy_project($1, $2::jsonb)', [copy_of, JSON.stringify(changes)]),
  )
  return asCaller((sql) => findProject(sql, id))
}
