/*
 * Gives the three drives one common interface, `DriveClient`, over server functions that name
 * their actions and paging parameters differently. The table `named` holds these differences;
 * `driveClient` picks a row from it and sends each request through `ask`, which adds the
 * connection. Answers are brought into shared shapes before callers see them.
 */
import {
  readDrivePage,
  toDriveFile,
  type DriveFile,
  type DrivePage,
  type DriveType,
} from '~/packages/core/drives/driveFile'
import type { DroppedFile } from '~/modules/files/services/upload/droppedFiles'
import { callFunction, type FunctionName } from '~/packages/db/callFunction'

export type DownloadedFile = { blob: Blob; fileName: string; mimeType: string }

export type DriveClient = {
  type: DriveType
  connectionId: string
  listFiles: (folder?: string, pageToken?: string) => Promise<DrivePage>
  downloadFile: (fileId: string) => Promise<DownloadedFile>
  getFileMetadata: (fileId: string) => Promise<DriveFile>
}

/**
 * The index signature lets each drive name its own parameters; undefined ones are allowed, so a
 * missing page token needs no special case.
 */
type Wish = { action: string; [name: string]: string | undefined }
type Words = {
  api: FunctionName
  list: (folder?: string, pageToken?: string) => Wish
  describe: string
}

const named: Record<DriveType, Words> = {
  'google-drive': {
    api: 'google-drive-api',
    list: (folderId = 'root', pageToken) => ({ action: 'list-files', folderId, pageToken }),
    describe: 'get-file',
  },
  dropbox: {
    api: 'dropbox-api',
    // Dropbox carries on from the cursor alone, under another action, so the path is left out as
    // soon as there is a cursor.
    list: (path = '', cursor) => (cursor ? { action: 'list-files-continue', cursor } : { action: 'list-files', path }),
    describe: 'get-metadata',
  },
  onedrive: {
    api: 'microsoft-drive-api',
    list: (folderId = 'root', skipToken) => ({ action: 'list-files', folderId, skipToken }),
    describe: 'get-file',
  },
}

/** Reads a person's drive through the connection that they made. `onFailure` can look whether that has ended. */
export function driveClient(type: DriveType, connectionId: string, onFailure: () => void): DriveClient {
  const { api, list, describe } = named[type]
  // Reports a failure and then throws it again: `onFailure` only gets a chance to look, and the
  // caller still has to handle the error.
  const ask = async (wish: Wish): Promise<unknown> => {
    try {
      return await callFunction(api, { ...wish, connectionId })
    } catch (error) {
      onFailure()
      throw error
    }
  }
  return {
    type,
    connectionId,
    listFiles: async (folder, pageToken) => readDrivePage(await ask(list(folder, pageToken)), type),
    async downloadFile(fileId) {
      const answer = (await ask({ action: 'download-file', fileId })) as {
        name: string
        mimeType?: string
        content?: string
      }
      // `||` rather than `??`, so that an empty type falls back as well.
      const mimeType = answer.mimeType || 'application/octet-stream'
      // The content arrives as base64 text. Fetching it as a data URL lets the platform decode it
      // into bytes.
      const bytes = await (await fetch(`data:;base64,${answer.content ?? ''}`)).arrayBuffer()
      return { blob: new Blob([bytes], { type: mimeType }), fileName: answer.name, mimeType }
    },
    getFileMetadata: async (fileId) => toDriveFile(await ask({ action: describe, fileId }), type),
  }
}

export const driveFileToFile = ({ blob, fileName, mimeType }: DownloadedFile) =>
  new File([blob], fileName, { type: mimeType, lastModified: Date.now() })

/** For the queue of uploads, which fetches it when its turn comes. */
export const waitingFile = (
  client: DriveClient,
  { id, name, mimeType }: { id: string; name: string; mimeType?: string },
): DroppedFile => ({
  file: new File([], name, { type: mimeType }),
  // Until this runs, the queue sees an empty `File` with the right name, whose size reads 0.
  open: async () => driveFileToFile(await client.downloadFile(id)),
})
