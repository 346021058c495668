/*
 * Lays an HTML element over a clip on the stage by writing its style directly, so following the
 * clip needs no React state. The effect places it once, then again whenever the player's time, the
 * shown film or the measured words change, until its cleanup ends all three subscriptions. The
 * caller attaches the returned ref and can ask for the same place at a given time through seenAt.
 */
import { useCallback, useEffect, useRef } from 'react'
import { type ClipTransform, endOf, findClip, isDrawn, type VideoClip } from '~/modules/videos/model/film'
import { movedClip } from '~/modules/videos/playing/sceneAt'
import { onWordsMeasured, seenPlace } from '~/modules/videos/rendering/wordLines'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'

/** Keeps a frame around the chosen clip, wherever it moves and however many lines its words take. */
export function useFrameOfClip(clip: VideoClip | undefined) {
  const { shown, player } = useFilmEditor()
  const frame = useRef<HTMLDivElement>(null)
  const seenAt = useCallback(
    (one: VideoClip, time: number): ClipTransform => {
      // The clip is looked up again by id, so a change in the shown film counts before the prop
      // has caught up; the prop serves where the id is not found.
      const film = shown.get()
      return seenPlace(movedClip(findClip(film, one.id) ?? one, time), film.resolution)
    },
    [shown],
  )
  useEffect(() => {
    if (!clip || !isDrawn(clip)) return
    const follow = () => {
      const time = player.time.get()
      const { x, y, width, height, rotation, scaleX, scaleY } = seenAt(clip, time)
      const isHidden = shown.get().tracks.some(({ id, visible }) => id === clip.trackId && !visible)
      const isSeen = !isHidden && clip.startTime <= time && time <= endOf(clip)
      if (!frame.current) return
      // Scaling keeps the centre: x 10, width 40 and scaleX 0.5 give left 20 and width 20, with
      // the centre at 30 both before and after.
      Object.assign(frame.current.style, {
        left: `${x + (width * (1 - scaleX)) / 2}%`,
        top: `${y + (height * (1 - scaleY)) / 2}%`,
        width: `${width * scaleX}%`,
        height: `${height * scaleY}%`,
        transform: `rotate(${rotation}deg)`,
        visibility: isSeen ? 'visible' : 'hidden',
      })
    }
    follow()
    const stops = [player.time.subscribe(follow), shown.subscribe(follow), onWordsMeasured(follow)]
    return () => stops.forEach((stop) => stop())
  }, [clip, player, shown, seenAt])
  return { frame, seenAt }
}
