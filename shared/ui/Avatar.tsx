import { useEffect, useState } from 'react'
import { classes } from './classes'
import { initialsOf, toneOfName } from './nameMarks'
import { toneClasses } from './tones'

export type AvatarSize = 20 | 24 | 28 | 32 | 36 | 80

type Props = {
  name: string
  /** Its picture; the initials stand in while there is none or it fails to load. */
  url?: string | null
  size?: AvatarSize
  /** People are round; companies, workspaces and apps are squares. */
  shape?: 'round' | 'square'
  /** Shows all of a logo, on the light ground that it is made for, as squares do by themselves; other pictures fill the shape. */
  isWhole?: boolean
  /** No name stands beside it: it is read aloud, and shown under the pointer. */
  isAlone?: boolean
}

const letters: Record<AvatarSize, string> = {
  20: 'size-5 text-[9px]',
  24: 'size-6 text-[10px]',
  28: 'size-7 text-2xs',
  32: 'size-8 text-sm',
  36: 'size-9 text-sm',
  80: 'size-20 text-2xl',
}

/** Logos so wide that little would be left of them in a small square, where the initials say more. */
const wideLogos = new Set<string>()

/** A face, or the sign of a company. */
export function Avatar({
  name,
  url,
  size = 28,
  shape = 'round',
  isWhole = shape === 'square',
  isAlone = false,
}: Props) {
  const [failedUrl, setFailedUrl] = useState<string>()
  // What failed without a connection is tried again with one.
  useEffect(() => {
    if (!failedUrl) return
    const tryAgain = () => setFailedUrl(undefined)
    window.addEventListener('online', tryAgain)
    return () => window.removeEventListener('online', tryAgain)
  }, [failedUrl])
  const shapeAndSize = classes('shrink-0', letters[size], shape === 'round' ? 'rounded-full' : 'rounded-[24%]')
  if (url && url !== failedUrl && !(size < 80 && wideLogos.has(url))) {
    return (
      <img
        src={url}
        alt={isAlone ? name : ''}
        title={isAlone ? name : undefined}
        loading="lazy"
        onError={() => setFailedUrl(url)}
        onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
          if (!isWhole || size === 80 || naturalWidth <= 2 * naturalHeight) return
          wideLogos.add(url)
          setFailedUrl(url)
        }}
        className={classes(isWhole ? 'bg-white object-contain' : 'object-cover', shapeAndSize)}
      />
    )
  }
  return (
    <span
      data-initials={initialsOf(name) || '?'}
      {...(isAlone ? { role: 'img', 'aria-label': name, title: name } : { 'aria-hidden': true })}
      className={classes(
        'initials inline-flex items-center justify-center font-semibold select-none',
        shapeAndSize,
        toneClasses[toneOfName(name)].soft,
      )}
    ></span>
  )
}
