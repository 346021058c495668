import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { DriveFile } from '~/packages/core/drives/driveFile'

export type OpenedFile = {
  name: string
  mimeType: string
  content: AsyncIterable<Uint8Array>
  /** Says that nobody reads on. */
  close?: () => void
}

/** What can be done with a drive. Its answers are in its own words, which `readDrivePage` and `toDriveFile` read. */
export type Drive = {
  /** A page of a folder; without one, of the top. */
  list: (folder?: string, next?: string) => Promise<Record<string, unknown>>
  describe: (id: string) => Promise<Record<string, unknown>>
  open: (id: string) => Promise<OpenedFile>
  /** A small picture of a file, where the drive makes one. */
  picture?: (file: DriveFile) => Promise<AsyncIterable<Uint8Array> | undefined>
}

/** The JSON that a drive answers, or its refusal in words for people. */
export async function readDrive(answer: Response): Promise<Record<string, unknown>> {
  const words: Record<string, unknown> = await answer.json().catch(() => ({}))
  if (answer.ok) return words
  // Dropbox says 409 for what is not there.
  if (answer.status === 404 || answer.status === 409)
    throw new FunctionProblem(404, 'This file is no longer on the drive')
  if (answer.status === 403) throw new FunctionProblem(403, 'The drive does not let Zorvex read this file')
  throw new FunctionProblem(502, 'The drive could not answer. Try again in a few minutes')
}
