import * as v from 'valibot'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { projectId, projectName } from '~/backend/functions/create/projects/projectRow'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { readBytes } from '~/backend/server/readText'

const limit = 50 * 1024 * 1024
/** What a form adds around its file. */
const envelope = 64 * 1024
const tooLarge = () => new FunctionProblem(413, 'The file is larger than 50 MB')

const fieldsOfProject = v.looseObject({
  name: projectName,
  workspace_id: projectId,
  book_type: v.optional(v.picklist(['design', 'template'])),
  collection_id: v.optional(v.pipe(v.string(), v.maxLength(200))),
})

async function download(address: string): Promise<Buffer> {
  const answer = await fetchPublicFile(address)
  const parts: Buffer[] = []
  let size = 0
  try {
    for await (const part of answer) {
      parts.push(part)
      size += part.length
      if (size > limit) throw tooLarge()
    }
  } finally {
    answer.destroy()
  }
  return Buffer.concat(parts)
}

/** A file comes as a form with its name, the address of one as JSON: `addressField` says where. */
export async function readSentFile(request: Request, addressField: string) {
  const body = await readBytes(request, limit + envelope)
  if (!body) throw tooLarge()
  const type = request.headers.get('content-type') ?? ''
  const sent = new Response(new Uint8Array(body), { headers: { 'content-type': type } })
  const reading = type.startsWith('multipart/') ? sent.formData().then((form) => Object.fromEntries(form)) : sent.json()
  const read = v.safeParse(fieldsOfProject, await reading.catch(() => ({})))
  if (!read.success) throw new FunctionProblem(400, 'A name and a workspace are needed')
  const { name, workspace_id, book_type, collection_id, file, json_content: written } = read.output
  const address = read.output[addressField]
  const content =
    file instanceof Blob
      ? Buffer.from(await file.arrayBuffer())
      : written !== undefined
        ? Buffer.from(typeof written === 'string' ? written : JSON.stringify(written))
        : typeof address === 'string'
          ? await download(address)
          : undefined
  if (!content?.length) throw new FunctionProblem(400, 'There is no file in the request')
  return { name, workspace_id, book_type, collection_id, content }
}

export type SentFile = Awaited<ReturnType<typeof readSentFile>>
