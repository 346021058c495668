import { useEffect, useRef, useState } from 'react'
import { createMediaFiles } from '~/modules/videos/media/mediaFiles'
import type { VideoProject } from '~/modules/videos/model/film'
import { createFilmPlayer } from '~/modules/videos/playing/filmPlayer'
import { createObservable } from '~/shared/editor/observable'

/** A moment at which its first words are there. */
const still = 1500

function createPreview(film: VideoProject, templateId: string) {
  const files = createMediaFiles(templateId)
  const addressOf = async (key: string) => (/^(https?:|\/)/.test(key) ? key : files.addressOf(key))
  return createFilmPlayer(createObservable<VideoProject>({ ...film, isMuted: true }), {
    ...files,
    addressOf,
    sourceOf: addressOf,
  })
}

type Props = { film: VideoProject; templateId: string; isPlaying: boolean }

/** A film in small, without its sound: it stands still until it is pointed at. */
export function FilmPreview({ film, templateId, isPlaying }: Props) {
  const screen = useRef<HTMLSpanElement>(null)
  const [player] = useState(() => createPreview(film, templateId))
  useEffect(() => {
    if (!screen.current) return undefined
    const leave = player.attach(screen.current)
    player.seek(still)
    return () => {
      player.pause()
      leave()
    }
  }, [player])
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
