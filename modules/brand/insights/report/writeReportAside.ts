import type { InsightsReport } from './insightsReport'

type Answer = { file?: Uint8Array<ArrayBuffer>; problem?: string }

/** Writes the report beside the page, which goes on meanwhile. */
export const writeReportAside = (report: InsightsReport) =>
  new Promise<Blob>((resolve, reject) => {
    const worker = new Worker(new URL('./reportWorker.ts', import.meta.url), { type: 'module' })
    worker.addEventListener('message', ({ data: { file, problem } }: MessageEvent<Answer>) => {
      worker.terminate()
      if (file) resolve(new Blob([file], { type: 'application/pdf' }))
      else reject(new Error(problem))
    })
    worker.addEventListener('error', (event) => {
      worker.terminate()
      reject(new Error(event.message))
    })
    worker.postMessage(report)
  })
