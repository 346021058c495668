import * as v from 'valibot'
import { sendText } from '~/backend/functions/phones/texts/sendText'
import { promptJob } from '~/backend/server/jobs/job'

/** Sends a text that was written in a conversation, unless whoever wrote it has done so already. */
export default promptJob(v.object({ id: v.string() }), ({ id }, call) => sendText(call, id))
