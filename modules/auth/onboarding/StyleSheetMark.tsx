/*
 * Draws a style as a tiny sheet: a heading, a small block in the second colour, three lines of
 * text and a wide bar. The sizes are units of the 100 by 72 view box, so the drawing scales with
 * its container.
 */
import { readableTextColor } from '~/shared/ui/readableTextColor'
import type { TemplateStyle } from './templateStyles'

type Props = {
  style: TemplateStyle
  /** The colour of the company in place of the style's own. */
  primary?: string
}

/** A letter in a style, too small to read. */
export function StyleSheetMark({ style, primary = style.primary }: Props) {
  // The default for `primary` steps in only for undefined. `StyleStep` therefore turns an empty
  // colour into undefined before it passes it.
  const { secondary, ground, radius, hasSerifs } = style
  const ink = readableTextColor(ground)
  // White ink stands for a dark ground. There the main colour is mixed with 40% white, so that a
  // deep company colour stays visible.
  const main = ink === '#ffffff' ? `color-mix(in oklab, ${primary} 60%, white)` : primary
  return (
    <svg viewBox="0 0 100 72" className="block w-full [direction:ltr] rounded-sm ring-1 ring-foreground/10" aria-hidden>
      <rect width="100" height="72" fill={ground} />
      <text
        x="10"
        y="19"
        fill={main}
        fontSize="11"
        fontWeight="700"
        fontFamily={hasSerifs ? 'Georgia, serif' : 'var(--font-heading)'}
      >
        Aa
      </text>
      <rect x="66" y="11" width="24" height="6" rx={radius / 2} fill={secondary} />
      {[28, 34, 40].map((y, line) => (
        <rect key={y} x="10" y={y} width={line === 2 ? 46 : 80} height="2" rx="1" fill={ink} opacity="0.25" />
      ))}
      <rect x="10" y="50" width="80" height="12" rx={radius} fill={main} />
    </svg>
  )
}
