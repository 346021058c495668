import type { Worker } from 'tesseract.js'

type Letters = { language: string; address: string }

/** Its parts are large, and few people need them: they come with the first use, from our own address. */
async function startReader({ language, address }: Letters): Promise<Worker> {
  const [{ createWorker, OEM }, worker, core] = await Promise.all([
    import('tesseract.js'),
    import('tesseract.js/dist/worker.min.js?url'),
    import('tesseract.js-core/tesseract-core-simd-lstm.wasm.js?url'),
  ])
  const absolute = (path: string) => new URL(path, location.href).href
  return new Promise((resolve, reject) => {
    createWorker(language, OEM.LSTM_ONLY, {
      workerPath: absolute(worker.default),
      corePath: absolute(core.default),
      // It adds the usual name of the file to this address, which has a name of its own.
      langPath: `${absolute(address)}?`,
      workerBlobURL: false,
      cacheMethod: 'none',
      // What fails while it starts is told nowhere else.
      errorHandler: (error: unknown) => reject(error instanceof Error ? error : new Error(String(error))),
    }).then(resolve, reject)
  })
}

async function readIn(letters: Letters, picture: string) {
  const reader = await startReader(letters)
  try {
    return (await reader.recognize(picture)).data
  } finally {
    await reader.terminate()
  }
}

/** Below it letters are guessed from shapes and shadows. */
const leastConfidence = 30

/** Reads printed text in a picture without any service, in the language of which the reader is surer. Empty where there is none. */
export async function readPrintedText(picture: string): Promise<string> {
  const [english, norwegian] = await Promise.all([
    import('@tesseract.js-data/eng/4.0.0_best_int/eng.traineddata.gz?url'),
    import('@tesseract.js-data/nor/4.0.0_best_int/nor.traineddata.gz?url'),
  ])
  const read = await Promise.all([
    readIn({ language: 'eng', address: english.default }, picture),
    readIn({ language: 'nor', address: norwegian.default }, picture),
  ])
  const { confidence, text } = read.reduce((one, other) => (other.confidence > one.confidence ? other : one))
  return confidence < leastConfidence ? '' : text.trim()
}
