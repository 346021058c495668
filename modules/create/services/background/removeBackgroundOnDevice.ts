import type { InferenceSession } from 'onnxruntime-web/wasm'
import { type Text, text } from '~/packages/core/text'
import { applyMatteToImage, imageToInputTensor, modelSize } from './matte'

/** Where the file of the model is; nothing where this copy has none. */
export const modelAddress = String(import.meta.env.VITE_MATTING_MODEL_URL || '')

export type TellProgress = (percent: number, words: Text) => void

const loadRuntime = async () => {
  const [runtime, { default: wasm }] = await Promise.all([
    import('onnxruntime-web/wasm'),
    import('onnxruntime-web/ort-wasm-simd-threaded.wasm?url'),
  ])
  runtime.env.wasm.wasmPaths = { wasm }
  // Several threads need pages that are cut off from all other sites.
  runtime.env.wasm.numThreads = 1
  return runtime
}

const words = text('editor:background.loadingModel', 'Loading MODNet model…')

let session: Promise<InferenceSession> | undefined
let isReady = false

async function createSession(tell: TellProgress): Promise<InferenceSession> {
  const runtime = await loadRuntime()
  tell(5, words)
  const answer = await fetch(modelAddress)
  if (!answer.ok) throw new Error(`The model answered ${answer.status}`)
  const model = new Uint8Array(await answer.arrayBuffer())
  tell(35, words)
  const executionProviders = 'ml' in navigator ? ['webnn', 'wasm'] : ['wasm']
  const created = await runtime.InferenceSession.create(model, { executionProviders, graphOptimizationLevel: 'all' })
  tell(45, words)
  isReady = true
  return created
}

/** Once a page: whoever comes while it is loaded waits for the same one, and a failure is tried again. */
function loadMattingSession(tell: TellProgress): Promise<InferenceSession> {
  session ??= createSession(tell).catch((error: unknown) => {
    session = undefined
    throw error
  })
  return session
}

function pixelsOf(picture: CanvasImageSource, width: number, height: number) {
  const context = new OffscreenCanvas(width, height).getContext('2d')
  if (!context) throw new Error('Failed to create canvas context')
  context.drawImage(picture, 0, 0, width, height)
  return { context, image: context.getImageData(0, 0, width, height) }
}

/** The picture at its own size, as a PNG in which only what it shows is left. */
export async function removeBackgroundOnDevice(
  source: string,
  tell: TellProgress,
  isAborted: () => boolean,
): Promise<Blob> {
  const goOn = () => {
    if (isAborted()) throw new Error('Aborted')
  }
  const matting = await loadMattingSession(isReady ? () => undefined : tell)
  goOn()
  tell(48, text('editor:background.loadingImage', 'Loading image…'))
  const answer = await fetch(source)
  const picture = await createImageBitmap(await answer.blob())
  goOn()
  tell(55, text('editor:background.preparing', 'Preprocessing…'))
  const { width, height } = picture
  const size = modelSize(width, height)
  const { image: seen } = pixelsOf(picture, size.width, size.height)
  const { Tensor } = await loadRuntime()
  const input = new Tensor('float32', imageToInputTensor(seen.data), [1, 3, size.height, size.width])
  tell(60, text('editor:background.running', 'Running MODNet…'))
  const outputs = await matting.run({ [matting.inputNames[0] ?? 'input']: input })
  goOn()
  tell(85, text('editor:background.applying', 'Applying matte…'))
  const values = outputs[matting.outputNames[0] ?? 'output']?.data
  if (!(values instanceof Float32Array)) throw new Error('The model gave no matte')
  const { context, image } = pixelsOf(picture, width, height)
  applyMatteToImage(image.data, width, height, { values, ...size })
  context.putImageData(image, 0, 0)
  return context.canvas.convertToBlob({ type: 'image/png' })
}
