import { type Text, text } from '~/packages/core/text'

const known: Record<string, Text | undefined> = {
  '1080×1080': text('editor:format.post', 'Square (1080×1080) — Instagram Post'),
  '1080×1920': text('editor:format.story', 'Portrait (1080×1920) — Story/Reel'),
  '1200×630': text('editor:format.link', 'Landscape (1200×630) — Facebook Post'),
  '1920×1080': text('editor:format.slides', '16:9 Widescreen — Presentation'),
  '794×1123': text('editor:format.a4Portrait', 'A4 Portrait'),
  '1123×794': text('editor:format.a4Landscape', 'A4 Landscape'),
  '1280×720': text('editor:format.thumbnail', 'YouTube Thumbnail (1280×720)'),
  '1200×628': text('editor:format.banner', 'Banner (1200×628)'),
}

export type CanvasFormat = Text & { values: { size: string } }

/** What a page of this size is called, or is used for. */
export function describeCanvasFormat(width: number, height: number): CanvasFormat {
  const size = `${width}×${height}`
  const values = { size }
  const own = known[size]
  if (own) return { ...own, values }
  const ratio = width / height
  if (ratio > 1.6) return { ...text('editor:format.landscape', 'Landscape ({{size}})'), values }
  if (ratio < 0.7) return { ...text('editor:format.portrait', 'Portrait ({{size}})'), values }
  return { ...text('editor:format.square', 'Square ({{size}})'), values }
}
