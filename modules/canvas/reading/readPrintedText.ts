import type { Worker } from 'tesseract.js'

/** Its parts are large, and few people need them: they come with the first use, from our own address. */
async function startReader(): Promise<Worker> {
  const [{ createWorker, OEM }, worker, core, letters] = await Promise.all([
    import('tesseract.js'),
    import('tesseract.js/dist/worker.min.js?url'),
    import('tesseract.js-core/tesseract-core-simd-lstm.wasm.js?url'),
    import('@tesseract.js-data/eng/4.0.0_best_int/eng.traineddata.gz?url'),
  ])
  const absolute = (address: string) => new URL(address, location.href).href
  return new Promise((resolve, reject) => {
    createWorker('eng', OEM.LSTM_ONLY, {
      workerPath: absolute(worker.default),
      corePath: absolute(core.default),
      // It adds the usual name of the file to this address, which has a name of its own.
      langPath: `${absolute(letters.default)}?`,
      workerBlobURL: false,
      cacheMethod: 'none',
      // What fails while it starts is told nowhere else.
      errorHandler: (error: unknown) => reject(error instanceof Error ? error : new Error(String(error))),
    }).then(resolve, reject)
  })
}

/** Below it letters are guessed from shapes and shadows. */
const leastConfidence = 30

/** Reads printed text in a picture without any service. Empty where there is none. */
export async function readPrintedText(picture: string): Promise<string> {
  const reader = await startReader()
  try {
    const { data } = await reader.recognize(picture)
    return data.confidence < leastConfidence ? '' : data.text.trim()
  } finally {
    await reader.terminate()
  }
}
