/*
 * Answers one request about a connected drive. The body must match one of the actions in `wish`,
 * then `ownDrive` finds the drive of the caller, and the action decides between its `list`,
 * `describe` and `open`. Lists and descriptions go back as the drive worded them, while a download
 * is gathered in memory and sent as base64 within JSON.
 */
import * as v from 'valibot'
import { FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mostThroughPage, type DriveType } from '~/packages/core/drives/driveFile'
import type { OpenedFile } from './drive'
import { ownDrive } from './ownDrive'

const id = v.pipe(v.string(), v.maxLength(2000))
const wish = v.variant('action', [
  v.object({
    action: v.literal('list-files'),
    connectionId: id,
    /** Google and Microsoft name folders, Dropbox their paths. */
    folderId: v.optional(id),
    path: v.optional(id),
    pageToken: v.optional(id),
    skipToken: v.optional(id),
  }),
  v.object({ action: v.literal('list-files-continue'), connectionId: id, cursor: id }),
  v.object({ action: v.picklist(['get-file', 'get-metadata', 'download-file']), connectionId: id, fileId: id }),
])

async function whole({ name, mimeType, content, close }: OpenedFile) {
  const pieces: Uint8Array[] = []
  let size = 0
  for await (const piece of content) {
    size += piece.length
    // The size is checked before the piece is kept, so memory holds no more than the limit and one
    // piece, whatever size the drive stated.
    if (size > mostThroughPage) {
      close?.()
      throw new FunctionProblem(413, 'The file is larger than 100 MB')
    }
    pieces.push(piece)
  }
  return { name, mimeType, content: Buffer.concat(pieces).toString('base64') }
}

/** Reads the caller's own drive. Its answers go on in its own words. */
export async function answerDrive(call: FunctionCall, type: DriveType): Promise<object> {
  const sent = await readBody(call.request, wish)
  const { drive } = await ownDrive(call, type, sent.connectionId)
  if (sent.action === 'list-files') return drive.list(sent.folderId ?? sent.path, sent.pageToken ?? sent.skipToken)
  // The cursor goes in as `next`; Dropbox needs no folder with it.
  if (sent.action === 'list-files-continue') return drive.list(undefined, sent.cursor)
  return sent.action === 'download-file' ? whole(await drive.open(sent.fileId)) : drive.describe(sent.fileId)
}
