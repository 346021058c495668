import { parentPort, workerData } from 'node:worker_threads'
import { readFileText } from './readFileText'
import { UnreadableFile } from './unreadableFile'

const { file, mimeType, name } = workerData
readFileText(file, mimeType, name).then(
  (text) => parentPort?.postMessage({ text }),
  (error: unknown) =>
    parentPort?.postMessage({
      problem: error instanceof UnreadableFile ? error.message : 'The file could not be read',
    }),
)
