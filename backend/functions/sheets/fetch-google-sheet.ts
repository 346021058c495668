import type { IncomingMessage } from 'node:http'
import * as v from 'valibot'
import { isPublicAddress, openPublic } from '~/backend/functions/core/fetching/openPublic'
import { readStart } from '~/backend/functions/core/fetching/readStart'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({
  id: v.pipe(v.string(), v.regex(/^[\w-]{20,200}$/)),
  gid: v.optional(v.pipe(v.string(), v.regex(/^\d{1,20}$/))),
  key: v.optional(v.pipe(v.string(), v.minLength(1), v.maxLength(200))),
})

const mostBytes = 20 * 1024 * 1024
const mostRedirects = 5
/** Whoever is sent elsewhere, as to the page for signing in, may not read the sheet. */
const isOwnHost = ({ protocol, hostname }: URL) =>
  protocol === 'https:' && /^(docs\.google\.com|sheets\.googleapis\.com|[\w-]+\.googleusercontent\.com)$/.test(hostname)

function addressOf({ id, gid, key }: v.InferOutput<typeof body>): string {
  if (key) {
    const query = new URLSearchParams({ key, includeGridData: 'true' })
    return `https://sheets.googleapis.com/v4/spreadsheets/${id}?${query}`
  }
  return `https://docs.google.com/spreadsheets/d/${id}/export?format=csv${gid ? `&gid=${gid}` : ''}`
}

async function open(address: string): Promise<IncomingMessage | undefined> {
  let url = new URL(address)
  for (let step = 0; step <= mostRedirects; step++) {
    if (!isOwnHost(url)) return undefined
    const own = outsideAddress(url.href)
    const isAllowed = own === url.href ? isPublicAddress : () => true
    const answer = await openPublic(new URL(own), { headers: { 'user-agent': 'Zorvex' } }, isAllowed).catch(() => {
      throw new FunctionProblem(502, 'Google Sheets cannot be reached')
    })
    const { statusCode = 0, headers } = answer
    if (statusCode < 300 || statusCode >= 400 || !headers.location) return answer
    answer.destroy()
    url = new URL(headers.location, url)
  }
  return undefined
}

/** Reads a Google sheet for a page whose browser may not: what it answers, with its status. A key is kept nowhere. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const answer = await open(addressOf(await readBody(call.request, body)))
  if (!answer) return { status: 401, text: '' }
  const { bytes, type, isWhole } = await readStart(answer, mostBytes)
  if (!isWhole) throw new FunctionProblem(413, 'The sheet is larger than 20 MB')
  // In place of a refusal a page for signing in may arrive.
  return type === 'text/html'
    ? { status: 401, text: '' }
    : { status: answer.statusCode ?? 0, text: bytes.toString('utf8') }
})
