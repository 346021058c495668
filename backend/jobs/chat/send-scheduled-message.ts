import * as v from 'valibot'
import { sendScheduledMessage } from '~/backend/server/chat/sendScheduledMessage'
import { promptJob } from '~/backend/server/jobs/job'

/** Sends a message that somebody has written for this time. */
export default promptJob(v.object({ message_id: v.string() }), ({ message_id }, { backend }) =>
  sendScheduledMessage(backend, message_id),
)
