import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { download } from '~/backend/server/storage/download'
import type { StoredObject } from '~/backend/server/storage/storedObject'

/** The sound of a call, for members of its workspace: `call-recording?recording=<recording_url of the call>`. */
export default edgeFunction(async ({ request, asCaller, asService, backend }) => {
  const url = new URL(request.url)
  const name = url.searchParams.get('recording') ?? ''
  // Whoever writes a call could name any file; only those in the folder of its workspace belong to it.
  const [call] = await asCaller((sql) =>
    sql.query(
      `select from hub_communication_logs where recording_url = $1 and split_part($1, '/', 1) = workspace_id::text limit 1`,
      [name],
    ),
  )
  const [file] = await asService((sql) =>
    sql.query<StoredObject>(`select * from storage.objects where bucket_id = 'call-recordings' and name = $1`, [name]),
  )
  if (!call || !file) throw new FunctionProblem(404, 'There is no such recording')
  const answer = download(request, url, file, false, backend.files)
  // The address is the same for whoever signs in next on this browser.
  answer.headers.set('cache-control', 'no-store')
  return answer
})
