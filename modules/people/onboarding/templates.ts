/*
 * Builds ready-made onboarding journeys, with their words, steps and quiz questions, as plain data
 * that is not stored here. buildJourney picks the texts and hours of a template and then takes one
 * of two ways: product training gets its own welcome, tours, lessons and a test with questions,
 * while the others start from three shared steps and may grow by tours and lessons. Words are
 * looked up when a journey is built, so it carries finished strings instead of keys.
 */
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

export type App = { id: string; name: string; description: string; href?: string }
export type NewStep = {
  step_type: string
  title: string
  description?: string
  video_url?: string
  config?: { headline?: string; body?: string; markdown?: string; href?: string }
  is_required?: boolean
}
/**
 * answer is the index of the right option, counted from 0.
 */
export type Question = { question: string; options: string[]; answer: number }
export type NewJourney = {
  name: string
  description: string
  template_kind: string
  estimated_duration_hours: number
  steps: NewStep[]
  questions: Question[]
}

export type TemplateId = 'short' | 'medium' | 'long' | 'product_training'
export const journeyTemplates: Record<TemplateId, { name: Text; description: Text; hours: number }> = {
  short: {
    name: text('journeys:template.short', 'First day'),
    description: text('journeys:template.shortText', 'A welcome, the team and the house rules'),
    hours: 1,
  },
  medium: {
    name: text('journeys:template.medium', 'First week'),
    description: text('journeys:template.mediumText', 'The first day, and a look at each app'),
    hours: 3,
  },
  long: {
    name: text('journeys:template.long', 'First month'),
    description: text('journeys:template.longText', 'The first week, with a lesson on each app'),
    hours: 8,
  },
  product_training: {
    name: text('journeys:template.product', 'Zorvex Product Training'),
    description: text(
      'journeys:template.productText',
      'Take an interactive tour of each Zorvex app your team has enabled, read the lessons, then take a final test.',
    ),
    hours: 1,
  },
}

const say = (key: string, english: string, values?: Record<string, string>) => translations.t(key, english, values)

/**
 * An app without href leaves the key out of config instead of setting it to undefined.
 */
const tourSteps = (apps: App[]): NewStep[] =>
  apps.map(({ name, description, href }) => ({
    step_type: 'guided_tour',
    title: say('journeys:step.tour', 'Look at {{name}}', { name }),
    description,
    config: { ...(href && { href }) },
  }))

const lessonSteps = (apps: App[]): NewStep[] =>
  apps.map(({ name, description }) => ({
    step_type: 'product_lesson',
    title: say('journeys:step.lesson', 'What {{name}} is for', { name }),
    config: {
      markdown: say(
        'journeys:step.lessonText',
        '**{{name}}** holds: {{description}}.\n\nThe question mark at the top of every page answers how something is done there.',
        { name, description },
      ),
    },
  }))

/**
 * Two questions for each app, held between 5 and 20: 1 app gives 5, 4 give 8 and 12 give 20.
 */
export const quizSize = (apps: number): number => Math.min(20, Math.max(5, 2 * apps))

/** Which app does what. `others` stand beside the right answer, also where the team uses a single one. */
export function appQuestions(apps: App[], others: App[]): Question[] {
  // Asks about one app, either for what it does or for its name, with up to three wrong apps
  // beside it.
  const ask = (app: App, index: number, isByName: boolean): Question => {
    // The app itself may be among the others, so it is taken out by id, or the right answer could
    // appear twice.
    const wrong = others.filter(({ id }) => id !== app.id)
    // Moves the start by three with each question, so that neighbours differ in their wrong apps
    // while there are enough of them. Math.max keeps the remainder from being NaN when no wrong
    // app is left.
    const start = (index * 3) % Math.max(1, wrong.length)
    // With others a to e and b at index 1, wrong is a, c, d, e and start is 3, so the list turns
    // to e, a, c, d and the options are b, e, a, c. The right app stands first, which is why
    // answer is 0 for each question.
    const options = [app, ...[...wrong.slice(start), ...wrong.slice(0, start)].slice(0, 3)]
    return {
      question: isByName
        ? say('journeys:quiz.what', 'What do you find in {{name}}?', { name: app.name })
        : say('journeys:quiz.where', 'Where do you find this: {{description}}?', { description: app.description }),
      options: options.map((one) => (isByName ? one.description : one.name)),
      answer: 0,
    }
  }
  const size = quizSize(apps.length)
  // Fewer than three apps are filled up from the others, so that a small team is asked about more
  // than the same one or two.
  const known = apps.length >= 3 ? apps : [...apps, ...others.filter(({ id }) => !apps.some((one) => one.id === id))]
  // Goes round the apps: the first round asks by name, later ones by description. Four apps make
  // eight questions, 0 to 3 by name and 4 to 7 by description; thirty apps stop at 20, all by
  // name. The two lists together need at least one app, as a remainder by 0 points at none.
  return Array.from({ length: size }, (_, index) => ask(known[index % known.length]!, index, index < known.length))
}

/**
 * The step itself carries no questions; they travel beside the steps, in the questions of the
 * journey.
 */
const quizStep = (): NewStep => ({ step_type: 'complete_quiz', title: say('journeys:step.quiz', 'Final test') })

/** What goes between the steps of a template stands before its test, which stays the last. */
export const withSteps = (steps: NewStep[], extra: NewStep[]): NewStep[] =>
  steps.at(-1)?.step_type === 'complete_quiz'
    ? [...steps.slice(0, -1), ...extra, ...steps.slice(-1)]
    : [...steps, ...extra]

/** A journey with all its steps, for the apps that the team uses. */
export function buildJourney(id: TemplateId, company: string, apps: App[], all: App[]): NewJourney {
  const { name, description, hours } = journeyTemplates[id]
  const about = {
    name: translations.t(name.key, name.english),
    description: translations.t(description.key, description.english),
    template_kind: id,
    estimated_duration_hours: hours,
  }
  // Leaves early, as this template uses none of the steps below and is the one that ends with a
  // test.
  if (id === 'product_training') {
    const welcome: NewStep = {
      step_type: 'welcome',
      title: say('journeys:step.zorvex', 'Welcome to Zorvex'),
      config: {
        headline: say('journeys:step.zorvexHead', 'Let’s learn Zorvex'),
        body: say(
          'journeys:step.zorvexBody',
          'This journey covers the Zorvex apps your team uses. By the end you’ll know how to get around and where to do your work.',
        ),
      },
    }
    const steps = [welcome, ...tourSteps(apps), ...lessonSteps(apps), quizStep()]
    // apps decides what is asked first, while all supplies the wrong answers and fills up a short
    // list.
    return { ...about, steps, questions: appQuestions(apps, all) }
  }
  const steps: NewStep[] = [
    {
      step_type: 'welcome',
      title: say('journeys:step.welcome', 'Welcome to {{company}}', { company }),
      config: {
        headline: say('journeys:step.welcomeHead', 'Good that you are here'),
        body: say(
          'journeys:step.welcomeBody',
          'These steps show you who we are and how we work. Stop whenever you like: you go on where you were.',
        ),
      },
    },
    { step_type: 'meet_team', title: say('journeys:step.team', 'Meet your team') },
    {
      step_type: 'read_page',
      title: say('journeys:step.rules', 'How we work here'),
      config: {
        markdown: say(
          'journeys:step.rulesText',
          '- Ask early. Nobody expects you to know everything in your first weeks.\n- Your manager and your buddy have time for you every day.\n- The policies of the company wait for you in **My HR › Documents**.',
        ),
      },
    },
  ]
  // short gets nothing extra, medium the tours, and long the tours followed by the lessons: with 4
  // apps that makes 3, 7 and 11 steps.
  const extra = id === 'medium' ? tourSteps(apps) : id === 'long' ? [...tourSteps(apps), ...lessonSteps(apps)] : []
  // None of these steps is a test, so withSteps appends extra at the end, and there are no
  // questions to give.
  return { ...about, steps: withSteps(steps, extra), questions: [] }
}
