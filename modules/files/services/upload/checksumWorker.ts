import { createSha256 } from './sha256'

const slice = 2 * 1024 * 1024

/** Reads a file in slices, so that a film never lies in memory whole. */
async function checksumOf(file: Blob): Promise<string> {
  const hash = createSha256()
  for (let at = 0; at < file.size; at += slice) hash.add(new Uint8Array(await file.slice(at, at + slice).arrayBuffer()))
  return hash.finish()
}

addEventListener('message', ({ data }: MessageEvent<Blob>) => {
  checksumOf(data).then(
    (checksum) => postMessage({ checksum }),
    (error: unknown) => postMessage({ problem: String(error) }),
  )
})
