import type { CanvasElement } from '~/shared/drawing/page/element'

/** All sizes of a text by one factor, so that large words stay the larger ones. */
export function scaledText(element: CanvasElement, factor: number) {
  const { fontSize = 16, richText, content } = element
  const scale = (size: number) => Math.round(size * factor * 100) / 100
  return {
    fontSize: scale(fontSize),
    ...(richText && {
      richText: richText.replace(
        /font-size:\s*([\d.]+)px/g,
        (_found, size: string) => `font-size: ${scale(Number(size))}px`,
      ),
    }),
    ...(Array.isArray(content) && {
      content: content.map((run) => (run.fontSize ? { ...run, fontSize: scale(run.fontSize) } : run)),
    }),
  }
}
