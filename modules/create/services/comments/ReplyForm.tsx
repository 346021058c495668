import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { CommentForm, type CommentFormProps } from './CommentForm'

/** In the place of the button "Reply". */
export function ReplyForm(props: CommentFormProps) {
  return (
    <div ref={useFocusInPlace()}>
      <CommentForm {...props} />
    </div>
  )
}
