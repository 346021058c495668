import { BookMeetingButton } from '~/modules/growth/services/booking/BookMeetingButton'
import type { PartProps } from '~/shared/nav/feature'

/** On the card of a colleague. */
export const BookColleague = ({ recordId }: PartProps) => (
  <BookMeetingButton userId={recordId} withSuggestions={false} />
)
