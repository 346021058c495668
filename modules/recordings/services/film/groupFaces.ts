import type { FilmComment } from '~/packages/core/recordings/film'

/** Faces closer than this on the bar become one with a number, in pixels. */
const closest = 24

type Face = Pick<FilmComment, 'author_name' | 'avatar_url' | 'timestamp_seconds'>

/** The comments of a film by their place on a bar of this width. */
export function groupFaces<Comment extends Face>(comments: Comment[], length: number, width: number) {
  const groups: { at: number; faces: Comment[] }[] = []
  if (length <= 0 || width <= 0) return groups
  const timed = comments.flatMap((comment) =>
    comment.timestamp_seconds === null ? [] : [{ at: comment.timestamp_seconds, comment }],
  )
  for (const { at, comment } of timed.sort((one, other) => one.at - other.at)) {
    const last = groups.at(-1)
    if (last && ((at - last.at) / length) * width < closest) last.faces.push(comment)
    else groups.push({ at, faces: [comment] })
  }
  return groups
}
