import { type Text, text } from '~/packages/core/text'

const a4Portrait = text('editor:format.a4Portrait', 'A4 Portrait')
const a4Landscape = text('editor:format.a4Landscape', 'A4 Landscape')

const known: Record<string, Text | undefined> = {
  '1080×1080': text('editor:format.post', 'Square (1080×1080) — Instagram Post'),
  '1080×1920': text('editor:format.story', 'Portrait (1080×1920) — Story/Reel'),
  '1200×630': text('editor:format.link', 'Landscape (1200×630) — Facebook Post'),
  '1920×1080': text('editor:format.slides', '16:9 Widescreen — Presentation'),
  // At 96, 72, 150 and 300 pixels per inch.
  '794×1123': a4Portrait,
  '595×842': a4Portrait,
  '1240×1754': a4Portrait,
  '2480×3508': a4Portrait,
  '1123×794': a4Landscape,
  '842×595': a4Landscape,
  '1754×1240': a4Landscape,
  '3508×2480': a4Landscape,
  '1280×720': text('editor:format.thumbnail', 'YouTube Thumbnail (1280×720)'),
  '1200×628': text('editor:format.banner', 'Banner (1200×628)'),
}

/** Whether the sides are those of A4, A5 and their like, give or take a pixel. */
const isPaper = (width: number, height: number) =>
  Math.abs(Math.max(width, height) / Math.min(width, height) - Math.SQRT2) < 0.01

export type CanvasFormat = Text & { values: { size: string } }

/** What a page of this size is called, or is used for. */
export function describeCanvasFormat(width: number, height: number): CanvasFormat {
  const size = `${width}×${height}`
  const values = { size }
  const own = known[size]
  if (own) return { ...own, values }
  if (isPaper(width, height)) return { ...text('editor:format.paper', '{{size}}'), values }
  const ratio = width / height
  if (ratio > 1.05) return { ...text('editor:format.landscape', 'Landscape ({{size}})'), values }
  if (ratio < 0.95) return { ...text('editor:format.portrait', 'Portrait ({{size}})'), values }
  return { ...text('editor:format.square', 'Square ({{size}})'), values }
}
