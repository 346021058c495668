import { ImageIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { type BrandColor, gradientCss } from '~/packages/core/brand/brandKitEdits'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { classes } from '~/shared/ui/classes'

type Props = {
  label: string
  href: string
  /** What to do where there is nothing yet. */
  empty?: string
  children?: ReactNode
}

/** A part of a brand, which leads to where it is edited. */
export const BrandSectionCard = ({ label, href, empty, children }: Props) => (
  <Link
    to={href}
    aria-label={label}
    className="flex min-h-24 min-w-0 flex-col gap-3 rounded-lg border bg-card p-4 hover:border-input"
  >
    <span className="text-sm font-medium">{label}</span>
    {empty ? (
      <span className="text-sm text-muted-foreground">{empty}</span>
    ) : (
      <span className="flex min-w-0 items-center gap-2">{children}</span>
    )}
  </Link>
)

export const MoreCount = ({ count }: { count: number }) => (
  <span className="tnum text-xs text-muted-foreground">+{count}</span>
)

export const BrandCardsSkeleton = ({ count }: { count: number }) => (
  <div aria-hidden className="grid animate-skeleton grid-cols-2 gap-4 md:grid-cols-4">
    {Array.from({ length: count }, (_, index) => (
      <div key={index} className="h-24 rounded-lg bg-muted" />
    ))}
  </div>
)

type PictureProps = { name: string; src: string; isFilled?: boolean }

/** A logo fits into its tile, a picture fills it; without either the name says what it is. */
export const BrandPicture = ({ name, src, isFilled }: PictureProps) => (
  <span
    title={name}
    className="flex size-11 shrink-0 items-center justify-center overflow-hidden rounded-md bg-muted text-sm font-semibold text-muted-foreground"
  >
    {src ? (
      <img
        src={toRenderImageUrl(src, 128)}
        alt={name}
        loading="lazy"
        className={classes('size-full', isFilled ? 'object-cover' : 'object-contain p-1')}
      />
    ) : isFilled ? (
      <ImageIcon size={16} aria-hidden />
    ) : (
      name.charAt(0).toUpperCase()
    )}
  </span>
)

export const paintOf = (color: BrandColor): string => (color.type === 'gradient' ? gradientCss(color) : color.hex)
