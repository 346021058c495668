/** Fetches a film and answers an address of this page for it. */
export async function fetchAsObjectUrl(url: string, type: string, timeLimit: number): Promise<string> {
  const giveUp = new AbortController()
  const timer = setTimeout(() => giveUp.abort(), timeLimit)
  try {
    const answer = await fetch(url, { signal: giveUp.signal, cache: 'force-cache' })
    if (!answer.ok) throw new Error(`Failed to fetch ${url} (${answer.status})`)
    return URL.createObjectURL(new Blob([await answer.blob()], { type }))
  } catch (error) {
    throw giveUp.signal.aborted ? new Error(`Fetch timeout for ${url}`) : error
  } finally {
    clearTimeout(timer)
  }
}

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
