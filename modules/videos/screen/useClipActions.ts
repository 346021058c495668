import { removeClip, splitClip } from '~/modules/videos/model/clipCommands'
import { clipsOf, endOf, findClip } from '~/modules/videos/model/film'
import { useFilmEditor } from './filmEditor'

/** What can be done with the chosen clip, or with the one under the playhead. */
export function useClipActions() {
  const { content, chosen, player, run } = useFilmEditor()
  return {
    split() {
      const time = player.time.get()
      const film = content.get()
      if (film.slides) return
      const isUnder = (clip: { startTime: number; duration: number }) => clip.startTime < time && time < endOf(clip)
      const wanted = findClip(film, chosen.get())
      const clip =
        wanted && isUnder(wanted) ? wanted : clipsOf(film).find((one) => one.type === 'video' && isUnder(one))
      const other = clip ?? clipsOf(film).find(isUnder)
      if (other) run(splitClip(film, other.id, time))
    },
    remove(leavesGap = false) {
      const id = chosen.get()
      if (id) run(removeClip(content.get(), id, leavesGap))
    },
  }
}
