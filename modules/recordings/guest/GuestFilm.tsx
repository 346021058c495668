import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { readGuest, rememberGuest, useGuest } from '~/modules/events/services/guest'
import { usePresenceViewerCount } from '~/modules/events/services/usePresenceViewerCount'
import { Comments } from '~/modules/recordings/services/film/Comments'
import { FilmLayout } from '~/modules/recordings/services/film/FilmLayout'
import { FilmPlayer } from '~/modules/recordings/services/film/FilmPlayer'
import { Highlights } from '~/modules/recordings/services/film/Highlights'
import { type Draft, useCommentForm } from '~/modules/recordings/services/film/useCommentForm'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FilmComment, SharedFilm } from '~/packages/core/recordings/film'
import { createPlayer } from '~/shared/recording/player'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { type LinkAccess, LinkDoor } from '~/shared/sharing/LinkDoor'
import { QueryView } from '~/shared/ui/QueryView'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** A film as people outside watch it, by its link. */
export const GuestFilm = ({ token }: { token: string }) => (
  <LinkDoor kind="film" link={token}>
    {(access) => <FilmPage access={access} />}
  </LinkDoor>
)

const ask = <Answer,>(access: LinkAccess, action: string, more: object = {}) =>
  callAsVisitor<Answer>('/functions/v1/film-visitor', { ...access, action, ...more })

const filmKey = ({ link }: LinkAccess) => ['shared-film', link]

function FilmPage({ access }: { access: LinkAccess }) {
  const { t } = useTranslation('social')
  const film = useQuery({
    queryKey: filmKey(access),
    queryFn: () => ask<SharedFilm>(access, 'open', { guest: readGuest().key }),
  })
  return (
    <QueryView query={film} errorTitle={t('recordingNotLoaded', 'The recording could not be loaded')}>
      {(shown) => <Film access={access} film={shown} />}
    </QueryView>
  )
}

function Film({ access, film }: { access: LinkAccess; film: SharedFilm }) {
  const { t } = useTranslation('social')
  const [player] = useState(createPlayer)
  const viewers = usePresenceViewerCount(film.id)
  const clips = film.clips ?? []
  return (
    <CustomerFrame
      title={`${film.title} · ${film.workspace.name}`}
      workspace={film.workspace}
      actions={
        viewers > 1 && (
          <span className="tnum text-sm text-muted-foreground">
            {t('watching', '{{count}} watching', { count: viewers })}
          </span>
        )
      }
    >
      <main className="flex flex-1 flex-col bg-card xl:h-[calc(100dvh-3.5rem)] xl:flex-none">
        <h1 className="heading px-4 py-5 text-2xl md:px-6">{film.title}</h1>
        <FilmLayout
          film={
            <FilmPlayer
              player={player}
              src={film.src}
              poster={film.poster}
              seconds={film.duration_seconds}
              clips={clips}
              comments={film.comments}
              onPlay={() => void ask(access, 'play').catch(() => undefined)}
            />
          }
          comments={<GuestComments access={access} film={film} player={player} />}
        >
          <Highlights clips={clips} player={player} src={film.src} />
        </FilmLayout>
      </main>
    </CustomerFrame>
  )
}

type CommentsProps = { access: LinkAccess; film: SharedFilm; player: ReturnType<typeof createPlayer> }

function GuestComments({ access, film, player }: CommentsProps) {
  const { t } = useTranslation('social')
  const queryClient = useQueryClient()
  const guest = useGuest()
  const [name, setName] = useState(guest.name)
  const [isAsked, setAsked] = useState(false)
  const change = (changed: (comments: FilmComment[]) => FilmComment[]) =>
    queryClient.setQueryData<SharedFilm>(filmKey(access), (now) => now && { ...now, comments: changed(now.comments) })
  const post = async ({ id, text, emoji, timestamp_seconds }: Draft) => {
    const said = { id, text, emoji, timestamp_seconds, guest: readGuest().key, name: name.trim() }
    const { comment } = await ask<{ comment?: FilmComment }>(access, 'comment', said)
    if (!comment) throw new Error('The comment did not come back')
    if (name.trim()) rememberGuest({ name: name.trim() })
    change((comments) => [...comments.filter((one) => one.id !== id), comment])
  }
  const react = async ({ id }: FilmComment, emoji: string) => {
    const answer = await ask<{ reactions?: FilmComment['reactions'] }>(access, 'react', {
      id,
      emoji,
      guest: readGuest().key,
    })
    const { reactions } = answer
    if (reactions) change((comments) => comments.map((one) => (one.id === id ? { ...one, reactions } : one)))
  }
  // Who says it is asked once. Whoever leaves that empty stays nameless.
  const mayPost = () => {
    setAsked(true)
    return isAsked || Boolean(guest.name)
  }
  const form = useCommentForm(player, post, mayPost)
  return (
    <Comments
      comments={film.comments}
      player={player}
      ownId={guest.key}
      onReact={(comment, emoji) => void react(comment, emoji).catch(() => undefined)}
      form={form}
      field={
        <div className="grid gap-2">
          <Textarea
            hideLabel
            rows={1}
            label={t('addComment', 'Add a comment')}
            placeholder={t('addComment', 'Add a comment')}
            maxLength={5000}
            value={form.text}
            onChange={form.type}
          />
          {isAsked && !guest.name && (
            <TextField
              // It has just been asked for.
              // oxlint-disable-next-line jsx-a11y/no-autofocus
              autoFocus
              label={t('yourName', 'Your name')}
              help={t('yourNameHelp', 'It appears beside what you add.')}
              maxLength={80}
              autoComplete="name"
              value={name}
              onChange={setName}
            />
          )}
        </div>
      }
    />
  )
}
