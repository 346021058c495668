import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const words = (most: number) => v.pipe(v.string(), v.maxLength(most))
const request = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  mode: v.picklist(['plan', 'chat']),
  task: v.object({
    title: words(500),
    description: v.nullish(words(8000)),
    due: v.nullish(words(40)),
    blockers: v.optional(v.pipe(v.array(words(500)), v.maxLength(50)), []),
  }),
  project: v.nullish(v.object({ name: words(500) })),
  messages: v.pipe(
    v.array(v.object({ role: v.picklist(['user', 'assistant']), content: words(8000) })),
    v.maxLength(30),
  ),
})
type Asked = v.InferOutput<typeof request>

const questionsOfPerson = limiter(30, 60_000)

/** Without a provider: steps that follow from the task itself, and no answers to questions. */
function plainAnswer({ mode, task }: Asked): string {
  if (mode === 'chat') return 'AI is not available here yet, so nobody can answer questions here.'
  const steps = [
    ...task.blockers.map((blocker) => `Finish “${blocker}” first`),
    task.description
      ? 'Read the description again, and ask about what is unclear'
      : 'Write down what the result should be',
    `Split “${task.title}” into parts that take a day at most`,
    task.due ? `Plan backwards from ${task.due}` : 'Agree on a day by which it is done',
    'Show the result to whoever asked for it',
  ]
  return ['AI is not available here yet. These steps follow from the task:', '']
    .concat(steps.map((step, index) => `${index + 1}. ${step}`))
    .join('\n')
}

/** Says how to go about a task, and answers what is asked further. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const userId = await requireMember(call, asked.workspaceId)
  if (!questionsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute')
  const provider = providerFor(asked.workspaceId, call.backend.database)
  if (!provider) return { response: plainAnswer(asked) }
  const facts = JSON.stringify({ task: asked.task, project: asked.project?.name })
  const system = `You advise a colleague on one task. Answer briefly, in the language of the task, as headings, bullets and numbered steps in Markdown. What you know of it: ${facts}`
  // A conversation begins with a person, also for the provider.
  const question = { role: 'user' as const, content: 'How should I go about it?' }
  const messages = asked.messages[0]?.role === 'user' ? asked.messages : [question, ...asked.messages]
  const conversation = [{ role: 'system' as const, content: system }, ...messages]
  return { response: await askForWords(provider, conversation, 800, call.request.signal) }
})
