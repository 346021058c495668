import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import { readContent, readContentFile } from './designFiles'

const places = ['designMetadata', 'metadata']

/** Most designs have none, and large ones take long to read. */
export const mayHaveNotes = (stored: string) => stored.includes('"details"')

/** What a team noted down for itself about a design before such notes had a table of their own. */
const notesIn = (content: JsonObject): Json | undefined =>
  places.map((place) => jsonObject(content[place]).details).findLast((details) => details !== undefined)

/** A design as people outside receive it. */
export const withoutNotes = (content: Json | undefined): Json | undefined =>
  typeof content !== 'object' || content === null || Array.isArray(content)
    ? content
    : Object.fromEntries(
        Object.entries(content).map(([place, part]) => {
          if (!places.includes(place)) return [place, part]
          const { details: _, ...others } = jsonObject(part)
          return [place, others]
        }),
      )

/**
 * Whoever saves from outside never received the notes, so they are put back into what was sent. Gives the key of the file that
 * holds both.
 */
export async function keepNotes(call: FunctionCall, projectId: string, key: string): Promise<string> {
  const { bucket, content } = await readContent(call, projectId)
  const details = mayHaveNotes(content) ? notesIn(jsonObject(JSON.parse(content))) : undefined
  if (details === undefined) return key
  const [workspace_id = ''] = key.split('/')
  const sent = await readContentFile(call, { id: projectId, workspace_id, kind: 'design' }, key)
  if (!sent) return key
  const others = jsonObject(withoutNotes(JSON.parse(sent)))
  const request = new Request(call.backend.address, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ ...others, designMetadata: { ...jsonObject(others.designMetadata), details } }),
  })
  const name = key.replace(/(\.json)?$/, '-noted.json')
  await upload(request, { place: { bucket, name }, caller: call.caller, replace: true }, call.backend)
  return name
}
