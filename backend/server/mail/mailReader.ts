import { parentPort, workerData } from 'node:worker_threads'
import { readMail, type ReadMail } from './readMail'

/** Nothing: it cannot be read, or not be kept. */
export type Told = { mail?: ReadMail }

/** The database keeps no text with such a sign. */
const hasZeroByte = (part: unknown): boolean =>
  typeof part === 'string'
    ? part.includes('\0')
    : typeof part === 'object' && part !== null && !ArrayBuffer.isView(part) && Object.values(part).some(hasZeroByte)

const tell = (told: Told) => parentPort?.postMessage(told)
readMail(workerData.raw).then(
  (mail) => tell(hasZeroByte(mail) ? {} : { mail }),
  () => tell({}),
)
