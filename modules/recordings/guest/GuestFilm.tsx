/*
 * Lets a visitor with a link watch a film, comment and react. LinkDoor hands over the access,
 * FilmPage loads the film with it, and Film joins the player to useGuestTalk. The cached query
 * result is the one copy of the film: answers to comments and reactions are written into it, which
 * updates the page without loading again.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { readGuest, rememberGuest, useGuest } from '~/modules/events/services/guest'
import { usePresenceViewerCount } from '~/modules/events/services/usePresenceViewerCount'
import type { Draft } from '~/modules/recordings/services/film/useCommentForm'
import type { VisitorTalk } from '~/modules/recordings/services/film/VisitorComments'
import { WatchedFilm } from '~/modules/recordings/services/film/WatchedFilm'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FilmComment, SharedFilm } from '~/packages/core/recordings/film'
import { type LinkAccess, LinkDoor } from '~/shared/sharing/LinkDoor'
import { QueryView } from '~/shared/ui/QueryView'

/** A film as people outside watch it, by its link. */
export const GuestFilm = ({ token }: { token: string }) => (
  <LinkDoor kind="film" link={token}>
    {(access) => <FilmPage access={access} />}
  </LinkDoor>
)

/**
 * Fields in more are spread last and would override access or action, so they must not reuse those
 * names.
 */
const ask = <Answer,>(access: LinkAccess, action: string, more: object = {}) =>
  callAsVisitor<Answer>('/functions/v1/film-visitor', { ...access, action, ...more })

/**
 * Loading and later changes must share this key, or new comments would land in an entry that
 * nobody shows.
 */
const filmKey = ({ link }: LinkAccess) => ['shared-film', link]

function FilmPage({ access }: { access: LinkAccess }) {
  const { t } = useTranslation('social')
  const film = useQuery({
    queryKey: filmKey(access),
    // The guest's key is read when the request runs and is not part of the query key.
    queryFn: () => ask<SharedFilm>(access, 'open', { guest: readGuest().key }),
  })
  return (
    <QueryView query={film} errorTitle={t('recordingNotLoaded', 'The recording could not be loaded')}>
      {(shown) => <Film access={access} film={shown} />}
    </QueryView>
  )
}

function Film({ access, film }: { access: LinkAccess; film: SharedFilm }) {
  return (
    <WatchedFilm
      {...film}
      seconds={film.duration_seconds}
      clips={film.clips ?? []}
      viewers={usePresenceViewerCount(film.id)}
      talk={useGuestTalk(access, film.id)}
      onPlay={() => void ask(access, 'play').catch(() => undefined)}
    />
  )
}

function useGuestTalk(access: LinkAccess, filmId: string): VisitorTalk {
  const queryClient = useQueryClient()
  const guest = useGuest()
  // With nothing cached the updater returns undefined, and the cache is left alone.
  const change = (changed: (comments: FilmComment[]) => FilmComment[]) =>
    queryClient.setQueryData<SharedFilm>(filmKey(access), (now) => now && { ...now, comments: changed(now.comments) })
  // Failures reach the caller, with neither cache nor name changed. A comment returned under an id
  // already listed replaces the old one instead of doubling it.
  const post = async ({ id, text, emoji, timestamp_seconds }: Draft, name: string) => {
    const said = { id, text, emoji, timestamp_seconds, guest: readGuest().key, name: name || readGuest().name }
    const { comment } = await ask<{ comment?: FilmComment }>(access, 'comment', said)
    if (!comment) throw new Error('The comment did not come back')
    if (name) rememberGuest({ name })
    change((comments) => [...comments.filter((one) => one.id !== id), comment])
  }
  // The answer's reactions replace the old ones whole; nothing is shown ahead of it.
  const react = async ({ id }: FilmComment, emoji: string) => {
    const said = { id, emoji, guest: readGuest().key }
    const { reactions } = await ask<{ reactions?: FilmComment['reactions'] }>(access, 'react', said)
    if (reactions) change((comments) => comments.map((one) => (one.id === id ? { ...one, reactions } : one)))
  }
  return {
    filmId,
    ownId: guest.key,
    asksName: !guest.name,
    post,
    onReact: (comment, emoji) => void react(comment, emoji).catch(() => undefined),
  }
}
