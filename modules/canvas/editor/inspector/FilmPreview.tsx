import { filmIdOf } from '~/shared/builder/films'
import { youtubeStill } from '~/shared/drawing/panels/youtube'

/** A film as a small picture, whether it is a file or plays elsewhere. */
export function FilmPreview({ src }: { src: string }) {
  const youtubeId = filmIdOf(src)
  const looks = 'size-full object-cover'
  if (youtubeId) {
    return (
      <img
        src={youtubeStill(youtubeId)}
        alt=""
        loading="lazy"
        onError={({ currentTarget }) => (currentTarget.hidden = true)}
        className={looks}
      />
    )
  }
  return <video src={`${src}#t=0.5`} muted playsInline preload="metadata" className={looks} />
}
