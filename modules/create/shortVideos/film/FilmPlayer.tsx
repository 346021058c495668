import { useFileSource } from '~/shared/feedback/useFileSource'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import type { ComponentProps } from 'react'

type Look = { label: string; size?: 'page' | 'small' }

const sizes = {
  page: 'max-h-[max(18rem,calc(100dvh-22rem))] md:max-h-[max(20rem,calc(100dvh-15rem))]',
  small: 'max-h-96',
}

function Film({ label, size = 'page', ...video }: Look & ComponentProps<'video'>) {
  return (
    // What somebody says in their own film is its script, which stands beside it.
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    <video
      {...video}
      controls
      playsInline
      aria-label={label}
      onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
      className={`aspect-9/16 max-w-full rounded-lg bg-black object-contain ${sizes[size]}`}
    />
  )
}

/** A film that this browser holds. */
export function DeviceFilmPlayer({ film, ...look }: Look & { film: Blob }) {
  const source = useFileSource(film)
  return <Film {...look} ref={source} />
}

/** A film that lies in the storage. */
export const StoredFilmPlayer = ({ src, poster, ...look }: Look & { src: string; poster?: string }) => (
  <Film {...look} src={src} poster={poster} preload={poster ? 'none' : 'metadata'} />
)
