import { type ReactNode, useState } from 'react'
import type { FilmComment, HighlightClip } from '~/packages/core/recordings/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createPlayer } from '~/shared/recording/player'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { FilmLayout } from './FilmLayout'
import { FilmPlayer } from './FilmPlayer'
import { Highlights } from './Highlights'
import { VisitorComments, type VisitorTalk } from './VisitorComments'

type Props = Pick<Parameters<typeof CustomerFrame>[0], 'workspace' | 'isPublic'> & {
  title: string
  /** Below the title. */
  about?: ReactNode
  /** What visitors may do with the film, beside its title. */
  actions?: ReactNode
  /** How many look at it just now. */
  viewers: number
  src: string | null
  poster: string | null
  seconds?: number | null
  clips?: HighlightClip[]
  comments: FilmComment[]
  /** Absent where nobody has said or may say anything. */
  talk?: VisitorTalk
  /** Once, when it first plays. */
  onPlay?: () => void
  /** In place of a film that can't be played. */
  instead?: ReactNode
}

/** A film as people outside watch it, with what is said about its moments. */
export function WatchedFilm({ title, workspace, isPublic, about, actions, viewers, talk, instead, ...film }: Props) {
  const { t } = useTranslation('social')
  const [player] = useState(createPlayer)
  const { src, poster, seconds = null, clips = [], comments, onPlay } = film
  return (
    <CustomerFrame
      title={`${title} · ${workspace.name}`}
      workspace={workspace}
      isPublic={isPublic}
      actions={
        viewers > 1 && (
          <span className="tnum text-sm text-muted-foreground">
            {t('watching', '{{count}} watching', { count: viewers })}
          </span>
        )
      }
    >
      <main className="flex flex-1 flex-col bg-card xl:h-[calc(100dvh-3.5rem)] xl:flex-none">
        <div className="flex flex-wrap items-center gap-x-4 gap-y-3 px-4 py-5 md:px-6">
          <div className="min-w-0 flex-1 basis-60">
            <h1 dir="auto" className="heading text-2xl wrap-anywhere">
              {title}
            </h1>
            {about}
          </div>
          {actions}
        </div>
        <FilmLayout
          film={
            instead || (
              <FilmPlayer
                player={player}
                src={src}
                poster={poster}
                seconds={seconds}
                clips={clips}
                comments={comments}
                onPlay={onPlay}
              />
            )
          }
          comments={talk && <VisitorComments comments={comments} player={player} talk={talk} />}
        >
          <Highlights clips={clips} player={player} src={src} />
        </FilmLayout>
      </main>
    </CustomerFrame>
  )
}
