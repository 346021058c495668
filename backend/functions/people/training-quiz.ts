import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const stepId = v.pipe(v.string(), v.uuid())
const body = v.variant('action', [
  v.object({ action: v.literal('look'), stepId }),
  v.object({ action: v.literal('start'), stepId }),
  v.object({
    action: v.literal('finish'),
    stepId,
    answers: v.record(v.string(), v.number()),
    cameraChecks: v.optional(
      v.pipe(
        v.array(v.object({ at: v.pipe(v.string(), v.isoTimestamp()), face: v.nullable(v.boolean()) })),
        v.maxLength(200),
      ),
      [],
    ),
  }),
])
const tries = limiter(30, 60 * 60_000)

type Question = { question: string; options: string[]; answer: number }
type Quiz = { questions: Question[]; passing_score: number; proctoring_enabled: boolean }

const shuffled = <Item>(items: Item[]): Item[] =>
  items
    .map((item) => ({ item, place: Math.random() }))
    .toSorted((a, b) => a.place - b.place)
    .map(({ item }) => item)

/** Hands out the questions of a quiz in a new order, without what is right, and counts the answers. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const [seen] = await call.asCaller((sql) =>
    sql.query(
      `select from onboarding_steps s join employees e on e.workspace_id = s.workspace_id and e.user_id = auth.uid() where s.id = $1`,
      [asked.stepId],
    ),
  )
  if (!seen || !call.userId) throw new FunctionProblem(403, 'This quiz is not for you')
  return call.asService(async (sql) => {
    const [quiz] = await sql.query<Quiz>(
      'select q.questions, q.passing_score, q.proctoring_enabled from onboarding_steps s join training_quizzes q on q.id = s.quiz_id where s.id = $1',
      [asked.stepId],
    )
    if (!quiz) throw new FunctionProblem(404, 'This quiz has no questions')
    if (asked.action === 'look') return { total: quiz.questions.length, usesCamera: quiz.proctoring_enabled }
    if (asked.action === 'start') {
      const questions = quiz.questions.map(({ question, options }, id) => ({
        id: String(id),
        question,
        // Each keeps its number in the stored list, by which it is answered.
        options: shuffled(options.map((text, original) => ({ original, text }))),
      }))
      return { questions: shuffled(questions), passingScore: quiz.passing_score }
    }
    if (!tries.take(call.userId!))
      throw new FunctionProblem(429, 'Too many attempts. Read it again, and come back in an hour')
    const right = quiz.questions.filter(({ answer }, id) => asked.answers[id] === answer).length
    const score = Math.round((right / Math.max(1, quiz.questions.length)) * 100)
    const passed = score >= quiz.passing_score
    await sql.query(
      `select internal.keep_step(e, s, 0, $3, $4) from onboarding_steps s join employees e on e.workspace_id = s.workspace_id and e.user_id = $2
       where s.id = $1`,
      [asked.stepId, call.userId, passed, score],
    )
    await sql.query(
      `update employee_onboarding_progress p set camera_checks = $3 from employees e
       where p.step_id = $1 and e.id = p.employee_id and e.user_id = $2 and $3::jsonb <> '[]'`,
      [asked.stepId, call.userId, JSON.stringify(asked.cameraChecks)],
    )
    return { score, passed, right, total: quiz.questions.length }
  })
})
