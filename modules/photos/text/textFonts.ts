import { flattenLayers } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { emojiFamily, hasEmoji, signFamily } from '~/shared/fonts/emojiFamily'
import { ensureFontLoaded, type WorkspaceFont } from '~/shared/fonts/fontLoading'
import { createObservable } from '~/shared/editor/observable'
import { buildCanvasFont } from './textLayout'

/** A canvas draws in another typeface, without a word, while one is still to come. */
const ready = new Set<string>()
const asked = new Map<string, Promise<void>>()
let files: WorkspaceFont[] = []

/** Counts the typefaces that have arrived: texts drawn before are drawn again. */
export const arrivedFonts = createObservable(0)

/** The workspace's own files, which texts may be set in. */
export function setTextFiles(own: WorkspaceFont[]): void {
  if (own === files) return
  files = own
  asked.clear()
  ready.clear()
}

function fontsOf(layers: PhotoLayer[]): string[] {
  const named = flattenLayers(layers).flatMap(({ textData }) =>
    textData
      ? [
          ...[textData, ...(textData.runs ?? [])].map((style) => style.fontFamily ?? textData.fontFamily),
          ...(hasEmoji(textData.content) ? [emojiFamily] : []),
        ]
      : [],
  )
  return [...new Set(named)]
}

async function loadFont(family: string): Promise<void> {
  if (family === emojiFamily) {
    const load = (name: string, sign: string) => document.fonts.load(`20px "${name}"`, sign).catch(() => undefined)
    await Promise.all([load(emojiFamily, '🏺'), load(signFamily, '☀')])
  } else {
    await ensureFontLoaded(family, files, [400, 700]).catch(() => undefined)
    const faces = [false, true].map((bold) => buildCanvasFont({ bold, italic: false, fontFamily: family }, 20))
    await Promise.all(faces.map((face) => document.fonts.load(face).catch(() => undefined)))
  }
  ready.add(family)
  arrivedFonts.set(arrivedFonts.get() + 1)
}

export const areFontsReady = (layers: PhotoLayer[]): boolean => fontsOf(layers).every((family) => ready.has(family))

function askFor(family: string): Promise<void> {
  const known = asked.get(family) ?? loadFont(family)
  asked.set(family, known)
  return known
}

/** Somebody is about to write: emoji are measured as soon as they are typed. */
export const prepareEmoji = (): Promise<void> => askFor(emojiFamily)

/** Waits until texts can be drawn in their own typefaces. One that is not to be had holds nothing up. */
export async function awaitFonts(layers: PhotoLayer[]): Promise<void> {
  await Promise.all(fontsOf(layers).map(askFor))
}
