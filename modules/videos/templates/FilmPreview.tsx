/*
 * Shows a film through the film player inside a span, muted and with its brand places filled in.
 * The film lives in an observable that is made once, together with the player; later changes are
 * pushed into it, so the player isn't rebuilt. The isPlaying prop decides between a still picture
 * and playback from the start.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { createMediaFiles } from '~/modules/videos/media/mediaFiles'
import type { VideoProject } from '~/modules/videos/model/film'
import { createFilmPlayer } from '~/modules/videos/playing/filmPlayer'
import { fillFilm } from '~/modules/videos/placeholders/fillFilm'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { filledPlacesQuery } from '~/shared/brand/filledPlaces'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** A moment at which its first words are there. */
const still = 1500

function createPreview(film: Observable<VideoProject>, templateId: string) {
  const files = createMediaFiles(() => templateId)
  // Web addresses and paths from the root, such as '/films/box.webm', are used as they are; other
  // keys are looked up among the media files.
  const addressOf = async (key: string) => (/^(https?:|\/)/.test(key) ? key : files.addressOf(key))
  return createFilmPlayer(film, { ...files, addressOf, sourceOf: addressOf })
}

type Props = { film: VideoProject; templateId: string; isPlaying: boolean }

/** A film in small, without its sound: it stands still until it is pointed at. */
export function FilmPreview({ film, templateId, isPlaying }: Props) {
  const screen = useRef<HTMLSpanElement>(null)
  const [shown] = useState(() => createObservable<VideoProject>({ ...film, isMuted: true }))
  const [player] = useState(() => createPreview(shown, templateId))
  const { data: places } = useQuery(filledPlacesQuery(useWorkspaceId(), useUserId()))
  // Until the places arrive the film is filled from an empty object, and it is filled again once
  // they do.
  useEffect(() => shown.set(fillFilm({ ...film, isMuted: true }, places ?? {})), [shown, film, places])
  useEffect(() => {
    if (!screen.current) return undefined
    const leave = player.attach(screen.current)
    player.seek(still)
    return () => {
      player.pause()
      leave()
    }
  }, [player])
  // The cleanup runs when isPlaying turns false, so the preview goes back to the same still
  // moment.
  useEffect(() => {
    if (!isPlaying) return undefined
    player.seek(0)
    player.toggle()
    return () => {
      player.pause()
      player.seek(still)
    }
  }, [player, isPlaying])
  return (
    <span
      ref={screen}
      aria-hidden
      className="absolute inset-0 isolate overflow-hidden"
      style={{ background: film.backgroundColor }}
    />
  )
}
