import { Play } from 'lucide-react'
import { useState } from 'react'
import { frameOfFilm } from '~/modules/brand/services/filmFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** The film that greets visitors. It plays once somebody wants it: until then no other service hears of them. */
export function WelcomeVideoEmbed({ videoUrl }: { videoUrl: string }) {
  const { t } = useTranslation('storefront')
  const [isPlaying, setPlaying] = useState(false)
  const address = frameOfFilm(videoUrl)
  if (!address) return null
  const title = t('salesPortal.tabs.welcome.welcomeVideo', 'Welcome Video')
  const place = 'aspect-video w-full overflow-hidden rounded-lg bg-frame'
  return isPlaying ? (
    <iframe
      src={`${address}?autoplay=1`}
      title={title}
      allow="accelerometer; autoplay; clipboard-write; encrypted-media; gyroscope; picture-in-picture"
      allowFullScreen
      className={place}
    />
  ) : (
    <button
      type="button"
      aria-label={title}
      onClick={() => setPlaying(true)}
      className={`${place} flex items-center justify-center`}
    >
      <span className="flex size-14 items-center justify-center rounded-full bg-primary text-primary-foreground">
        <Play size={24} aria-hidden />
      </span>
    </button>
  )
}
