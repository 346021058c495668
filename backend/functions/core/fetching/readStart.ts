import type { IncomingMessage } from 'node:http'

/** Reads an answer up to so many bytes, and closes it: the beginning of a page says enough. */
export async function readStart(answer: IncomingMessage, mostBytes: number) {
  const pieces: Buffer[] = []
  let size = 0
  for await (const piece of answer) {
    size += piece.length
    if (size > mostBytes) break
    pieces.push(piece)
  }
  answer.destroy()
  const type = answer.headers['content-type']?.split(';')[0]?.trim() ?? ''
  return { bytes: Buffer.concat(pieces), type, isWhole: size <= mostBytes }
}
