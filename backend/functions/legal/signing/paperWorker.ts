import { parentPort, workerData } from 'node:worker_threads'
import { joinPdfs } from './joinPdfs'
import type { PaperWork, ToldPaper } from './paperAside'
import { stampPdf } from './stampPdf'

const make = (work: PaperWork) =>
  'files' in work ? joinPdfs(work.files) : stampPdf(work.file, work.fields, work.answers)

make(workerData).then(
  (paper) => parentPort?.postMessage({ paper } satisfies ToldPaper),
  (error: unknown) =>
    parentPort?.postMessage({ problem: error instanceof Error ? error.message : String(error) } satisfies ToldPaper),
)
