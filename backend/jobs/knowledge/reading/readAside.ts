import { workAside } from '~/backend/server/workAside'
import { UnreadableFile } from './unreadableFile'

type Told = { text: string } | { problem: string }

/** Reads a file in a thread of its own: a damaged one can neither hold up the server nor end it. */
export async function readAside(file: Uint8Array<ArrayBuffer>, mimeType: string, name: string): Promise<string> {
  const limits = { longest: 2 * 60_000, transferList: [file.buffer], resourceLimits: { maxOldGenerationSizeMb: 768 } }
  const told = await workAside<Told>('fileReader', { file, mimeType, name }, limits)
  if (!told) throw new UnreadableFile('The file is too large to be read')
  if ('problem' in told) throw new UnreadableFile(told.problem)
  return told.text
}
