import { limits } from '~/backend/server/limits'
import { badRequest } from './storageProblem'

/** Reads a stream up to marks, holding back only as much as a mark is long. */
class MarkReader {
  #rest = Buffer.alloc(0)
  #textLeft = limits.formText.everybody
  #pieces: AsyncIterator<Uint8Array>

  constructor(bytes: AsyncIterable<Uint8Array>) {
    this.#pieces = bytes[Symbol.asyncIterator]()
  }

  async *upTo(mark: string): AsyncGenerator<Uint8Array> {
    for (;;) {
      const at = this.#rest.indexOf(mark)
      if (at >= 0) {
        if (at > 0) yield this.#rest.subarray(0, at)
        this.#rest = this.#rest.subarray(at + mark.length)
        return
      }
      const certain = this.#rest.length - mark.length + 1
      if (certain > 0) {
        yield this.#rest.subarray(0, certain)
        this.#rest = this.#rest.subarray(certain)
      }
      const { done, value } = await this.#pieces.next()
      if (done) throw badRequest('The form ended too early')
      this.#rest = Buffer.concat([this.#rest, value])
    }
  }

  /** For heads and short fields, which count together. */
  async text(mark: string): Promise<string> {
    let text = Buffer.alloc(0)
    for await (const piece of this.upTo(mark)) {
      this.#textLeft -= piece.length
      if (this.#textLeft < 0) throw badRequest('The fields of the form are too long')
      text = Buffer.concat([text, piece])
    }
    return text.toString()
  }
}

export type UploadForm<T> = { fields: Map<string, string>; type: string; file: T }

/** Takes an upload form apart while it arrives. The file goes on to `keep` piece by piece and is never held whole. */
export async function readForm<T>(
  contentType: string,
  body: AsyncIterable<Uint8Array>,
  keep: (bytes: AsyncIterable<Uint8Array>) => Promise<T>,
): Promise<UploadForm<T>> {
  const boundary = /boundary="?([^";]+)/i.exec(contentType)?.[1]
  if (!boundary) throw badRequest('The form has no boundary')
  const reader = new MarkReader(body)
  const fields = new Map<string, string>()
  let kept: { type: string; file: T } | undefined
  await reader.text(`--${boundary}`)
  while (!(await reader.text('\r\n')).startsWith('--')) {
    const head = await reader.text('\r\n\r\n')
    const mark = `\r\n--${boundary}`
    const name = /[; ]name="([^"]*)"/i.exec(head)?.[1] ?? ''
    if (!/[; ]filename="/i.test(head)) {
      if (fields.size === limits.formFields.everybody) throw badRequest('The form has too many fields')
      fields.set(name, await reader.text(mark))
    } else if (kept) {
      throw badRequest('Send one file at a time')
    } else {
      const type = /^content-type:\s*(.+)$/im.exec(head)?.[1]?.trim() ?? 'application/octet-stream'
      kept = { type, file: await keep(reader.upTo(mark)) }
    }
  }
  if (!kept) throw badRequest('The form holds no file')
  return { fields, ...kept }
}
