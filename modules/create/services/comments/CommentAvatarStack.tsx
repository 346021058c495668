import { AvatarStack } from '~/shared/ui/AvatarStack'
import { type DesignComment, peopleIn } from './designComment'

/** The faces of those who took part, where that is more than one. */
export function CommentAvatarStack({ comments }: { comments: DesignComment[] }) {
  const people = peopleIn(comments)
  return people.length > 1 ? <AvatarStack people={people} max={5} size={20} /> : null
}
