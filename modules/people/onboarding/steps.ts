/*
 * Turns onboarding steps between the shape they are stored in and the one a form edits, and parses
 * quiz questions typed as plain text. editedStep flattens a stored step with its config and quiz
 * into an EditedStep, and storedStep trims that and builds the config again. Questions travel as
 * one text: writeQuestions writes it and parseQuestions reads it back, so the two must keep to the
 * same marks. closedAfter stands apart and looks ahead in a list of steps.
 */
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Option } from '~/shared/ui/options'
import type { JourneyStep } from './onboardingData'
import type { Question } from './templates'

export const stepTypes: Record<string, Text> = {
  welcome: text('journeys:type.welcome', 'A welcome'),
  meet_team: text('journeys:type.team', 'The team'),
  read_page: text('journeys:type.read', 'Something to read'),
  sign_document: text('journeys:type.sign', 'Something to sign'),
  watch_video: text('journeys:type.film', 'A video'),
  product_lesson: text('journeys:type.lesson', 'A lesson'),
  guided_tour: text('journeys:type.tour', 'A look at a page'),
  complete_quiz: text('journeys:type.test', 'A test'),
}

/** A step as it is edited: its words in one text, wherever they are stored. */
export type EditedStep = {
  id: string
  step_type: string
  title: string
  text: string
  page: Option | null
  video_url: string
  href: string
  is_required: boolean
  questions: string
  /**
   * Null is allowed while editing; storedStep writes 80 in its place.
   */
  passing_score: number | null
  proctoring_enabled: boolean
}

export const newStep = (): EditedStep => ({
  id: crypto.randomUUID(),
  step_type: 'read_page',
  title: '',
  text: '',
  page: null,
  video_url: '',
  href: '',
  is_required: true,
  questions: '',
  passing_score: 80,
  proctoring_enabled: false,
})

/** Questions as people type them: below each its answers, the right one after "*" and the others after "-". */
export function parseQuestions(typed: string): Question[] {
  const questions: Question[] = []
  // Blank lines are dropped, so they separate questions for the eye alone.
  for (const line of typed
    .split('\n')
    .map((one) => one.trim())
    .filter(Boolean)) {
    const answer = /^([*-])\s+(.+)$/.exec(line)
    const last = questions.at(-1)
    // An answer line before the first question has nothing to belong to, so it becomes a question
    // itself, mark included.
    if (answer && last) {
      // Set before the push, while the length is still the index the option is about to get: after
      // "- Red", the line "* Blue" finds one option, so answer is 1. Of several "*" lines the last
      // one counts.
      if (answer[1] === '*') last.answer = last.options.length
      last.options.push(answer[2]!)
    } else questions.push({ question: line, options: [], answer: -1 })
  }
  return questions
}

/**
 * Index 0 is a valid answer and -1 means that no line was marked, hence >= 0. One option alone
 * leaves nothing to choose.
 */
export const isWhole = ({ options, answer }: Question): boolean => options.length > 1 && answer >= 0

const writeQuestions = (stored: Json | undefined): string =>
  (Array.isArray(stored) ? stored : [])
    .map((one) => {
      const { question, options, answer } = jsonObject(one)
      // Marks the option by its index, so that parseQuestions finds the same answer again; an
      // answer of -1 marks none.
      const lines = (Array.isArray(options) ? options : []).map(
        (words, index) => `${index === answer ? '*' : '-'} ${jsonText(words)}`,
      )
      return [jsonText(question), ...lines].join('\n')
    })
    .join('\n\n')

export function editedStep(step: JourneyStep): EditedStep {
  const config = jsonObject(step.config)
  const headline = jsonText(config.headline)
  // The first text with something in it wins: body, then markdown, then the description.
  // storedStep writes only markdown, so once saved, a headline and its body live on as one text
  // with the headline as a ## line.
  const words = jsonText(config.body) || jsonText(config.markdown) || (step.description ?? '')
  return {
    id: step.id,
    step_type: step.step_type,
    title: step.title,
    text: [headline && `## ${headline}`, words].filter(Boolean).join('\n\n'),
    page: step.page && { value: step.page.id, label: step.page.title ?? '' },
    video_url: step.video_url || jsonText(config.video_url),
    href: jsonText(config.href),
    is_required: step.is_required,
    questions: writeQuestions(step.quiz?.questions),
    passing_score: step.quiz?.passing_score ?? 80,
    proctoring_enabled: step.quiz?.proctoring_enabled ?? false,
  }
}

/** A step as it is stored. */
export const storedStep = ({ text: words, page, href, questions, passing_score, ...step }: EditedStep) => ({
  ...step,
  title: step.title.trim(),
  video_url: step.video_url.trim() || null,
  page_id: page?.value ?? null,
  config: { ...(words.trim() && { markdown: words.trim() }), ...(href.trim() && { href: href.trim() }) },
  questions: parseQuestions(questions),
  passing_score: passing_score ?? 80,
})

/** The steps right behind one that lead to pages which stay closed to the person. */
export function closedAfter<One extends { config: Json }>(
  steps: One[],
  current: One,
  mayOpen: (address: string) => boolean,
): One[] {
  // current must be the very object in the list, as indexOf compares by identity; a copy gives -1,
  // and the slice then starts at the first step.
  const others = steps.slice(steps.indexOf(current) + 1)
  // A step without an address counts as open and ends the run. With closed, closed, open, closed
  // behind current, next is 2 and the first two are returned.
  const next = others.findIndex(({ config }) => {
    const page = jsonText(jsonObject(config).href)
    return !page || mayOpen(page)
  })
  // -1 means that nothing open follows, so the whole rest is closed; slice(0, -1) would lose its
  // last step.
  return next === -1 ? others : others.slice(0, next)
}
