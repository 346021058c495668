import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

const kinds: [words: RegExp, name: ReturnType<typeof text>][] = [
  [/logo/, text('insights:kind.logo', 'Logo')],
  [/color/, text('insights:kind.colors', 'Colors')],
  [/font/, text('insights:kind.font', 'Font')],
  [/image/, text('insights:kind.image', 'Image')],
  [/video|motion/, text('insights:kind.film', 'Video')],
  [/audio/, text('insights:kind.sound', 'Sound')],
  [/pdf|doc|text/, text('insights:kind.text', 'Text')],
]

/** What kind of file something is, in a word. */
export function fileKind(type: string | null, t: Translate): string {
  const name = kinds.find(([words]) => words.test((type ?? '').toLowerCase()))?.[1]
  return name ? t(name.key, name.english) : t('insights:kind.file', 'File')
}
