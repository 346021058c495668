/** Up to here the browser's own routine is quicker and the memory small. */
const wholeAtMost = 8 * 1024 * 1024

const inWorker = (file: File) =>
  new Promise<string>((resolve, reject) => {
    const worker = new Worker(new URL('./checksumWorker.ts', import.meta.url), { type: 'module' })
    const end = () => worker.terminate()
    worker.addEventListener('message', ({ data }: MessageEvent<{ checksum?: string; problem?: string }>) => {
      end()
      if (data.checksum) resolve(data.checksum)
      else reject(new Error(data.problem))
    })
    worker.addEventListener('error', (event) => {
      end()
      reject(new Error(event.message))
    })
    worker.postMessage(file)
  })

/** The SHA-256 of a file, by which the same content is found again. */
export async function computeFileChecksum(file: File): Promise<string> {
  if (file.size === 0) throw new Error('Cannot hash zero-byte file')
  // Pages without a safe connection have no routine of the browser.
  if (file.size > wholeAtMost || !globalThis.crypto?.subtle) return inWorker(file)
  const digest = await crypto.subtle.digest('SHA-256', await file.arrayBuffer())
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('')
}
