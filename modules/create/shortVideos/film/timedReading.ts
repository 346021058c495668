const aborted = () => new DOMException('Aborted', 'AbortError')

/** The bytes of a file, which may lie on a disk that no longer answers. */
export async function readBlobBytes(
  blob: Blob,
  timeLimit: number,
  signal?: AbortSignal,
): Promise<Uint8Array<ArrayBuffer>> {
  if (signal?.aborted) throw aborted()
  let end = () => {}
  const givenUp = new Promise<never>((_, reject) => {
    const stop = () => reject(aborted())
    const late = () => reject(new Error(`Blob read timeout after ${Math.round(timeLimit / 1000)}s`))
    const timer = setTimeout(late, timeLimit)
    signal?.addEventListener('abort', stop)
    end = () => {
      clearTimeout(timer)
      signal?.removeEventListener('abort', stop)
    }
  })
  return Promise.race([blob.arrayBuffer().then((buffer) => new Uint8Array(buffer)), givenUp]).finally(() => end())
}
