import { Play } from 'lucide-react'
import type { HighlightClip } from '~/packages/core/recordings/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import type { Player } from '~/shared/recording/player'

type Props = { clips: HighlightClip[]; player: Player; src: string | null }

/** The parts that are worth seeing by themselves. Each starts the film there. */
export function Highlights({ clips, player, src }: Props) {
  const { t } = useTranslation('social')
  if (clips.length === 0) return null
  return (
    <section className="border-b py-5">
      <h2 className="mb-3 text-sm font-semibold">{t('highlights', 'Highlights')}</h2>
      <ul className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3">
        {clips.map(({ start, end, title, summary }) => (
          <li key={`${start} ${title}`}>
            <button
              type="button"
              title={summary}
              onClick={() => player.seek(start)}
              className="flex w-full items-start gap-3 rounded-md p-1 text-start hover:bg-hover"
            >
              <span className="relative flex h-12 w-20 shrink-0 items-center justify-center overflow-hidden rounded-md bg-muted">
                {src ? (
                  // The browser fetches no more of it than this one picture.
                  <video
                    src={`${src}#t=${start + 0.1}`}
                    preload="metadata"
                    muted
                    playsInline
                    className="size-full object-cover"
                  />
                ) : (
                  <Play size={14} aria-hidden />
                )}
              </span>
              <span className="min-w-0">
                <span className="block text-sm font-medium">{title}</span>
                <span className="tnum text-xs text-muted-foreground">
                  {clockText(start * 1000)} – {clockText(end * 1000)}
                </span>
              </span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
