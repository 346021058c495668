import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const words = (most: number) => v.pipe(v.string(), v.maxLength(most))
const request = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  title: v.pipe(words(500), v.trim(), v.nonEmpty()),
  description: v.nullish(words(8000)),
  attendees: v.optional(
    v.pipe(v.array(v.object({ email: v.nullish(words(300)), name: v.nullish(words(300)) })), v.maxLength(100)),
    [],
  ),
  meetingDuration: v.pipe(v.number(), v.minValue(1), v.maxValue(60 * 24 * 31)),
})
type Asked = v.InferOutput<typeof request>

const agendasOfPerson = limiter(20, 60_000)

/** The time of a meeting, shared out among what most meetings need. */
function plainAgenda({ title, meetingDuration }: Asked): string {
  const minutes = Math.round(meetingDuration)
  const opening = minutes >= 30 ? 5 : 2
  const closing = minutes >= 60 ? 10 : minutes >= 30 ? 5 : 3
  const middle = minutes - opening - closing
  const parts: [string, number][] =
    minutes >= 45
      ? [
          ['What has happened since last time', Math.round(middle / 3)],
          [title, middle - Math.round(middle / 3)],
        ]
      : [[title, middle]]
  return [['What we want to reach', opening] as const, ...parts, ['Who does what by when', closing] as const]
    .map(([part, length], index) => `${index + 1}. ${part} (${length} min)`)
    .join('\n')
}

/** Proposes what to talk about, and how long. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const userId = await requireMember(call, asked.workspaceId)
  if (!agendasOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  const provider = providerFor(asked.workspaceId, call.backend.database)
  if (!provider) return { agenda: plainAgenda(asked), isPlain: true }
  const { title, description, attendees, meetingDuration } = asked
  const people = attendees.map(({ name, email }) => name || email)
  const content = `Write the agenda of a meeting as three to six numbered lines, each with its minutes in brackets, in the language of its title. No heading, no other words. ${JSON.stringify({ title, notes: description, people, minutes: meetingDuration })}`
  return { agenda: await askForWords(provider, [{ role: 'user', content }], 500, call.request.signal) }
})
