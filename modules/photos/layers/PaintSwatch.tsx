import type { LayerPaint } from '~/modules/photos/model/layerRows'

/** The fill of a layer within its stroke, in pixels. No fill is a red line over the pattern of what can be seen through. */
export function PaintSwatch({ fill, stroke, size = 16 }: LayerPaint & { size?: number }) {
  const border = stroke ? `${Math.max(2, size / 5.5)}px solid ${stroke}` : '1px solid hsl(var(--border))'
  return (
    <svg
      aria-hidden
      viewBox="0 0 16 16"
      className="shrink-0 rounded-xs bg-[repeating-conic-gradient(var(--color-muted)_0_25%,var(--color-card)_0_50%)] bg-size-[5px_5px]"
      style={{ width: size, height: size, border, background: fill ?? undefined }}
    >
      {!fill && <line x1="0" y1="16" x2="16" y2="0" strokeWidth="2.6" className="stroke-red" />}
    </svg>
  )
}
