/*
 * Opens a PSD file as layers, or as the one picture of them all that it holds. A worker does the
 * reading and sends progress and packed pixels while it works, then one final message with the
 * result. The pixels are stored afterwards, and the names by which layers refer to them are
 * replaced by the stored addresses. Then typefaces are resolved and texts placed, in this order,
 * since texts are measured in the typeface they end up with. Losses that the worker noted become
 * warnings in sentences.
 */
import type { ImportedLayers, Importing } from '~/modules/photos/importing/importedLayers'
import { placeTexts } from '~/modules/photos/importing/placeTexts'
import { createTypefaces } from '~/modules/photos/importing/typefaces'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import type { PsdNews, PsdOrder } from './psdWorker'
import { type LossKind, lossKinds, type PsdImportResult, type PsdLoss } from './readPsdLayers'

type Heard = (news: PsdNews) => void

/**
 * A class of its own, so that a failed reading can be told from an abort, which rejects with the
 * reason of the signal.
 */
export class PsdProblem extends Error {}

/** Reads a file in a worker of its own, which ends with the work or when that is given up. */
function readPsdFile(order: PsdOrder, signal: AbortSignal | undefined, hear: Heard): Promise<PsdNews> {
  // A new worker for each call, so that ending it can't disturb another import.
  const worker = new Worker(new URL('./psdWorker.ts', import.meta.url), { type: 'module' })
  return new Promise<PsdNews>((resolve, reject) => {
    signal?.addEventListener('abort', () => reject(signal.reason as Error))
    worker.addEventListener('error', ({ message }) => reject(new PsdProblem(message)))
    // Three kinds of news settle the promise: a problem rejects it, layers or a picture resolve
    // it. Everything else is passed to hear and the worker goes on.
    worker.addEventListener('message', ({ data }: MessageEvent<PsdNews>) => {
      if (data.kind === 'problem') reject(new PsdProblem(data.why))
      else if (data.kind === 'layers' || data.kind === 'picture') resolve(data)
      else hear(data)
    })
    // Sent after the listeners are set. However the promise ends, the worker is terminated, which
    // also stops its work after an abort.
    worker.postMessage(order)
  }).finally(() => worker.terminate())
}

/** Effects that photos don't have. */
const effectNames: Record<string, Text> = {
  stroke: text('photos:import.stroke', 'stroke'),
  'outer glow': text('photos:import.outerGlow', 'outer glow'),
  'inner glow': text('photos:import.innerGlow', 'inner glow'),
  bevel: text('photos:import.bevel', 'bevel'),
  satin: text('photos:import.satin', 'satin'),
  'pattern overlay': text('photos:import.patternOverlay', 'pattern overlay'),
}

/** One sentence for all layers with which the same went wrong. */
function lossTexts(losses: PsdLoss[]): string[] {
  const { t } = translations
  const list = new Intl.ListFormat(translations.language, { type: 'conjunction' })
  const sentences: Record<LossKind, (layers: string, what: string) => string> = {
    effects: (layers, what) =>
      t('photos:import.lostEffects', 'Some effects could not be imported: {{what}} on {{layers}}', { layers, what }),
    adjustment: (layers) =>
      t('photos:import.lostAdjustments', 'These adjustments are not available here: {{layers}}', { layers }),
    partly: (layers) =>
      t('photos:import.lostPart', 'Tints and constants of these adjustments could not be imported: {{layers}}', {
        layers,
      }),
    blend: (layers) => t('photos:import.lostBlend', 'The nearest blend mode is used on {{layers}}', { layers }),
    pattern: (layers) =>
      t('photos:import.lostPattern', 'Patterns and gradients of other kinds were replaced on {{layers}}', { layers }),
    text: (layers) => t('photos:import.lostText', 'These texts were imported as images: {{layers}}', { layers }),
    pixels: (layers) =>
      t('photos:import.lostPixels', 'The file is damaged in these layers, which were left out: {{layers}}', { layers }),
  }
  // Names are told once, and at most four are followed by a count: six become four and "2 more".
  // Five are all shown, as "1 more" would save nothing.
  const few = (names: string[]) => {
    const shown = [...new Set(names)]
    const rest = shown.length - 4
    return list.format(
      rest > 1 ? [...shown.slice(0, 4), t('photos:import.more', '{{count}} more', { count: rest })] : shown,
    )
  }
  // The sentences follow the order of lossKinds, not that of the losses in the file.
  return lossKinds.flatMap((kind) => {
    const found = losses.filter((loss) => loss.kind === kind)
    if (found.length === 0) return []
    // Effect names missing from the table are left out. Losses without a name give an empty list
    // here, which the sentences of the other kinds ignore.
    const what = found.flatMap(({ what: name = '' }) => {
      const known = effectNames[name]
      return known ? t(known.key, known.english) : []
    })
    return [sentences[kind](few(found.map(({ layer }) => layer)), few(what))]
  })
}

/**
 * Swaps the names that the worker gave to pictures for their addresses, in layers, their masks
 * and, by recursion, their children. The given layers are copied, not changed. A name that is not
 * in the map leaves src undefined.
 */
function withAddresses({ layers }: PsdImportResult, addresses: Map<string, string>): PhotoLayer[] {
  const place = (list: PhotoLayer[]): PhotoLayer[] =>
    list.map((layer) => {
      const { src, psdLayerMask, children } = layer
      return {
        ...layer,
        ...(src && { src: addresses.get(src) }),
        ...(psdLayerMask?.src && { psdLayerMask: { ...psdLayerMask, src: addresses.get(psdLayerMask.src) } }),
        ...(children && { children: place(children) }),
      }
    })
  return place(layers)
}

/** Opens a file as the layers that it has. */
export async function importPsdAsLayers(
  file: File,
  { workspaceId, signal, onProgress }: Importing,
): Promise<ImportedLayers> {
  // News is heard synchronously, so pictures are only collected here and stored once the worker
  // has finished. A reading that fails or is aborted thus stores nothing.
  const pictures: { name: string; packed: Blob; width: number; height: number }[] = []
  const news = await readPsdFile({ file, wants: 'layers' }, signal, (heard) => {
    if (heard.kind === 'pixels') pictures.push(heard)
    // The last twentieth is left for storing pictures and placing texts.
    if (heard.kind === 'progress') onProgress?.(heard.share * 0.95)
  })
  // The other ending, a picture, doesn't belong to this order; the check also narrows the type for
  // the result below.
  if (news.kind !== 'layers') throw new PsdProblem('damaged')
  const { result } = news
  // Whoever gave up before leaves none of them behind.
  const kept = new Map<string, string>()
  const breathe = createBreather()
  // One after another, with a pause after each, so that many pictures don't block the page.
  for (const { name, packed, ...size } of pictures) {
    kept.set(name, await keepPixels(packed, workspaceId, size))
    await breathe()
  }
  const typefaces = createTypefaces()
  const found = typefaces.resolveAll(withAddresses(result, kept))
  const layers = await placeTexts(found, result.texts)
  // The steps since the reading don't look at the signal, so an abort during them takes effect
  // here, before layers are returned.
  signal?.throwIfAborted()
  const { width, height, dpi, losses } = result
  return { layers, width, height, dpi, warnings: [...typefaces.warnings(), ...lossTexts(losses)] }
}

/** The picture of all layers together that the file holds beside them. */
export async function importPsdComposite(file: File, signal?: AbortSignal): Promise<Blob> {
  // Progress and other news are ignored; just the final message counts.
  const news = await readPsdFile({ file, wants: 'picture' }, signal, () => undefined)
  if (news.kind !== 'picture') throw new PsdProblem('damaged')
  return news.packed
}
