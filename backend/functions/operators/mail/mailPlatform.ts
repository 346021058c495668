import * as v from 'valibot'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { JobCall } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

type Asking = Pick<JobCall, 'asService'>

/** Whether the mail platform takes what this copy has to send, and not our own queue. */
export async function sendsElsewhere({ asService }: Asking): Promise<boolean> {
  if (!process.env.VELMORA_ADDRESS || !process.env.VELMORA_KEY) return false
  const [mode] = await asService((sql) =>
    sql.query(`select from platform_settings where setting_key = 'mail_sender_mode' and setting_value = '"legacy"'`),
  )
  return !mode
}

/** One request to the mail platform, and its answer. */
async function askMailPlatform(body: object): Promise<Record<string, unknown>> {
  const answer = await sendOutside(
    { title: 'The mail platform' },
    {
      url: process.env.VELMORA_ADDRESS ?? '',
      method: 'POST',
      headers: { authorization: `Bearer ${process.env.VELMORA_KEY}`, 'content-type': 'application/json' },
      body: JSON.stringify(body),
    },
  ).catch(() => {
    throw new FunctionProblem(502, 'The mail platform does not answer. Try again in a few minutes')
  })
  const said = await readFields(answer)
  if (answer.ok) return said
  const words = typeof said.error === 'string' ? said.error : `The mail platform answered ${answer.status}`
  throw new FunctionProblem(answer.status < 500 ? answer.status : 502, words)
}

/** A launch there, with what is left to do for it: to queue more people, or to let their mails go. */
export const launchElsewhere = v.object({
  campaignId: v.string(),
  offset: v.optional(v.number(), 0),
  scheduledAt: v.nullish(v.string()),
  operator: v.looseObject({}),
  left: v.picklist(['people', 'mails', 'nothing']),
})
type Launch = v.InferOutput<typeof launchElsewhere>

/** Longer than a page takes from one pass to the next. Who is silent for so long has closed it. */
const silence = 2 * 60_000

const goOnWith = ({ asService }: Asking, launch: Launch, wait: number) =>
  asService((sql) =>
    runLater(
      sql,
      'send-platform-campaign',
      { campaign_id: launch.campaignId, elsewhere: launch },
      { at: new Date(Date.now() + wait), key: launch.campaignId },
    ),
  )

/** The launch after a pass that the platform has answered. */
function after(launch: Launch, answer: Record<string, unknown>): Launch {
  const { queued, remaining, continueOffset } = answer
  const offset = typeof continueOffset === 'number' ? continueOffset : launch.offset + (Number(queued) || 0)
  if (Number(remaining) > 0) return { ...launch, offset, left: 'people' }
  return { ...launch, offset, left: launch.scheduledAt ? 'nothing' : 'mails' }
}

/** Hands a request on as it came, and its answer back. The server goes on with a launch whose page is closed. */
export async function passOn(call: Asking, sent: Record<string, unknown>): Promise<object> {
  const said = await askMailPlatform(sent)
  const { success, output } = v.safeParse(launchElsewhere, { ...sent, left: 'nothing' })
  if (success && sent.action === 'launch') await goOnWith(call, after(output, said), silence)
  if (success && sent.action === 'pause') await goOnWith(call, output, 0)
  return said
}

/** Does what a closed page has left of a launch, one pass after the other. */
export async function finishLaunch(call: Asking, launch: Launch): Promise<void> {
  const { left, operator, ...asked } = launch
  if (left === 'people') {
    const said = await askMailPlatform({ action: 'launch', operator, ...asked })
    // Without progress it waits for a while, and is given up with its third failure.
    if (Number(said.remaining) > 0 && !Number(said.queued)) throw new Error('The mail platform queues nobody')
    await goOnWith(call, after(launch, said), 0)
  }
  if (left === 'mails') await askMailPlatform({ action: 'process-queue', operator, batchSize: 200 })
}
