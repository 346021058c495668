import { MeetingPlace } from './MeetingPlace'

/** The same room for people without an account. */
export const MeetingForVisitors = ({ token }: { token: string }) => <MeetingPlace code={token} />
