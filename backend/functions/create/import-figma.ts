import { text as readAll } from 'node:stream/consumers'
import * as v from 'valibot'
import { fetchOutsideFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { parseFigmaUrl } from '~/packages/core/documents/parseFigmaUrl'

const nodeId = v.pipe(v.string(), v.regex(/^[\w:;-]{1,100}$/))

const wish = v.object({
  figma_url: v.pipe(v.string(), v.maxLength(2000)),
  /** Used for this request, and kept nowhere. */
  figma_token: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(500)),
  /** Without them the answer lists the frames of the file. */
  node_ids: v.optional(v.pipe(v.array(nodeId), v.maxLength(30)), []),
  /** Small pictures to choose from, or drawings that become pages. */
  format: v.optional(v.picklist(['png', 'svg']), 'png'),
})

const title = 'Figma'
const largest = 30 * 1024 * 1024

type Box = { x: number; y: number; width: number; height: number }
type FigmaNode = { id: string; name: string; type: string; children?: FigmaNode[]; absoluteBoundingBox?: Box | null }

const refusals: Record<number, string | undefined> = {
  401: 'This token is not valid',
  403: 'This token does not give access to the file',
  404: 'The file could not be found, or the token does not give access to it',
}

async function ask(path: string, token: string) {
  const address = (process.env.FIGMA_ADDRESS ?? 'https://api.figma.com').replace(/\/$/, '')
  const answer = await sendOutside({ title }, { url: `${address}/v1/${path}`, headers: { 'x-figma-token': token } })
  if (!answer.ok)
    throw new FunctionProblem(answer.status < 500 ? 400 : 502, refusals[answer.status] ?? 'Figma could not answer')
  return readFields(answer)
}

const isFrame = ({ type, absoluteBoundingBox: box }: FigmaNode) =>
  ['FRAME', 'COMPONENT', 'COMPONENT_SET', 'INSTANCE'].includes(type) && !!box && box.width >= 1 && box.height >= 1

/** Frames lie on pages, some of them within sections. */
const framesIn = ({ children = [] }: FigmaNode): FigmaNode[] =>
  children.flatMap((node) => (node.type === 'SECTION' ? framesIn(node) : isFrame(node) ? [node] : []))

async function readPicture(address: string, format: 'png' | 'svg'): Promise<string> {
  const file = await fetchOutsideFile(address)
  if (format === 'svg') return readAll(file)
  const pieces: Buffer[] = []
  let size = 0
  for await (const piece of file) {
    size += piece.length
    if (size > largest) throw new FunctionProblem(413, 'A frame is too large')
    pieces.push(piece)
  }
  const type = file.headers['content-type']?.startsWith('image/svg') ? 'image/svg+xml' : 'image/png'
  return `data:${type};base64,${Buffer.concat(pieces).toString('base64')}`
}

/** The frames of a file of that service, or chosen ones as pictures. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { figma_url, figma_token, node_ids, format } = await readBody(request, wish)
  const link = parseFigmaUrl(figma_url)
  if (link.type !== 'file') throw new FunctionProblem(400, 'This is not a link to a file')
  const key = encodeURIComponent(link.fileKey)
  if (!node_ids.length) {
    const found = await ask(`files/${key}?depth=3`, figma_token)
    const { children = [] } = (found.document ?? {}) as Partial<FigmaNode>
    const frames = children.flatMap((page) =>
      framesIn(page).map(({ id, name, absoluteBoundingBox: box }) => {
        const { x = 0, y = 0, width = 1, height = 1 } = box ?? {}
        return { nodeId: id, name, page: { id: page.id, name: page.name }, x, y, width, height }
      }),
    )
    return { name: typeof found.name === 'string' ? found.name : title, frames }
  }
  const look = format === 'svg' ? 'format=svg&svg_outline_text=false&svg_include_id=false' : 'format=png&scale=0.25'
  const found = await ask(`images/${key}?ids=${encodeURIComponent(node_ids.join(','))}&${look}`, figma_token)
  const addresses = Object.entries((found.images ?? {}) as Record<string, string | null>)
  const pictures = await Promise.all(
    addresses.map(async ([id, address]) => [id, address ? await readPicture(address, format) : null] as const),
  )
  return { pictures: Object.fromEntries(pictures) }
})
