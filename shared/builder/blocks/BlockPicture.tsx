import type { PageBlock } from './blocks'

const tones = {
  dark: 'fill-foreground/50',
  accent: 'fill-primary',
  light: 'fill-foreground/15',
  plain: 'fill-foreground/20',
}

/** How a block is laid out, in greys with one accent. */
export const BlockPicture = ({ marks }: Pick<PageBlock, 'marks'>) => (
  <svg
    viewBox="0 0 120 76"
    aria-hidden
    className="w-full rounded-md border bg-muted/50 group-hover:border-primary group-focus-visible:border-primary"
  >
    {marks.map(([x, y, width, height, tone = 'plain']) => (
      <rect key={`${x} ${y} ${width}`} x={x} y={y} width={width} height={height} rx="1.5" className={tones[tone]} />
    ))}
  </svg>
)
