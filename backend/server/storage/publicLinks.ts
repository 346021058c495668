import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { Reader } from './fileLinks'
import { signFiles } from './signFiles'

/** The page keeps links for days; they must outlive what it keeps. */
const week = 7 * 24 * 3600

/** The address under which the caller reached this backend. */
function addressFor({ request, backend }: FunctionCall): string {
  const { host, origin } = new URL(request.url)
  return host === new URL(backend.address).host ? backend.address : origin
}

/** Whole addresses of files by their keys, for as many as the caller may see. */
export async function publicLinks(
  call: FunctionCall,
  bucket: string,
  names: string[],
  seconds = week,
  reader?: Reader,
): Promise<Record<string, string>> {
  const links = await signFiles({ bucket, names, seconds, caller: call.caller, reader, isForPage: true }, call.backend)
  const address = addressFor(call)
  return Object.fromEntries(
    names.flatMap((name, index) => (links[index] ? [[name, encodeURI(`${address}/storage/v1${links[index]}`)]] : [])),
  )
}
