import { useState } from 'react'
import { initialsOf, toneOfName } from './nameMarks'

type Props = {
  name: string
  logoUrl?: string | null
  /** In pixels. */
  size?: number
}

/** The sign of an app beside its name. */
export function AppIconTile({ name, logoUrl, size = 80 }: Props) {
  const [failedUrl, setFailedUrl] = useState<string>()
  const logo = logoUrl?.trim()
  const hasLogo = Boolean(logo) && logo !== failedUrl
  const ground = hasLogo ? '#fff' : `color-mix(in oklab, hsl(var(--${toneOfName(name)})) 58%, #0f172a)`
  return (
    <span
      aria-hidden
      style={{ width: size, height: size, borderRadius: size * 0.24, background: ground }}
      className="inline-flex shrink-0 items-center justify-center overflow-hidden shadow-sm ring-1 ring-foreground/5 select-none"
    >
      {hasLogo ? (
        <img src={logo} alt="" onError={() => setFailedUrl(logo)} className="size-4/5 object-contain" />
      ) : (
        <span style={{ fontSize: size * 0.28, letterSpacing: -0.5 }} className="leading-none font-bold text-white">
          {initialsOf(name) || '?'}
        </span>
      )}
    </span>
  )
}
