import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { parseHeroMediaSource } from './heroMedia'
import type { TemplateHomeConfig } from './homeConfig'

/** A picture or a film that a company put above its templates. It says nothing that one has to know. */
export function HomeHero({ hero }: { hero: TemplateHomeConfig['hero'] }) {
  const { t } = useTranslation('studio')
  const isCalm = useMatchMedia('(prefers-reduced-motion: reduce)')
  const [broken, setBroken] = useState<string>()
  const film = parseHeroMediaSource(hero.video_url ?? '', !isCalm)
  const picture = hero.thumbnail_url
  const plays = film && film.src !== broken && !(isCalm && picture)
  if (!plays && !picture) return null
  return (
    <div aria-hidden className="relative h-42 overflow-hidden rounded-lg bg-muted">
      {picture && (
        <img
          src={toRenderImageUrl(resolveMediaSrc(picture), 1600)}
          alt=""
          draggable={false}
          className="absolute size-full object-cover"
        />
      )}
      {plays && film.type === 'embed' && (
        <iframe
          src={film.src}
          title={t('arrange.hero', 'At the top')}
          tabIndex={-1}
          allow="autoplay"
          className="pointer-events-none absolute top-1/2 aspect-video w-full -translate-y-1/2"
        />
      )}
      {plays && film.type === 'file' && (
        <video
          src={resolveMediaSrc(film.src)}
          autoPlay={!isCalm}
          muted
          loop
          playsInline
          onError={() => setBroken(film.src)}
          className="absolute size-full object-cover"
        />
      )}
    </div>
  )
}
