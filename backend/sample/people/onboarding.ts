/*
 * Loads a short onboarding course with its quiz, puts the apprentice halfway through it, and adds
 * goals and a buddy. Steps, progress and quiz are tied together by ids built from their titles, so
 * a changed title has to change wherever it is repeated. Employees are referred to by their
 * employee id, not by their user id.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * The order counts: the position becomes sort_order, and the first two steps are the ones marked
 * as completed. Titles have to differ, since the step ids are made from them. A step without a
 * config gets null.
 */
const steps: [type: string, title: string, config?: object][] = [
  [
    'welcome',
    'Welcome to Halden Ceramics',
    { headline: 'Good that you are here', body: 'These steps show you who we are and how we work.' },
  ],
  ['meet_team', 'Meet your team'],
  [
    'read_page',
    'Around the kilns',
    {
      markdown:
        '- The kiln hall is warm: bring water.\n- Nobody opens a kiln above 100 °C.\n- Bilal and Tomas know every sound that the burners make. Ask them.',
    },
  ],
  ['complete_quiz', 'What you know by now'],
]
/**
 * The answer is a position in options, counted from 0. Moving an option means changing the number
 * too: with '40 °C' put first, 0 would no longer stand for '100 °C'.
 */
const questions = [
  {
    question: 'From which temperature on does a kiln stay closed?',
    options: ['100 °C', '40 °C', '400 °C'],
    answer: 0,
  },
  { question: 'Whom do you ask about the burners?', options: ['Bilal or Tomas', 'A customer', 'Nobody'], answer: 0 },
  { question: 'What do you bring to the kiln hall?', options: ['Water', 'A scarf', 'Candles'], answer: 0 },
]

/**
 * Shared by the course, its steps, Ida's assignment and her progress.
 */
const journey = sampleId('First week in the workshop')
/**
 * The text has to equal the one from which the employees sample makes her id, prefix included.
 * Without 'Employee ' it would be the id of her login.
 */
const ida = sampleId('Employee Ida Solheim')

export default sample({
  // Ida's dates fit together: she came 62 days ago, began the course 60 days ago and finished two
  // of four steps a day later, so 'in_progress' is true and five days remain. Only the quiz step
  // gets a quiz_id. The two key results hang on Maya's goal, whereas Ida's goal carries its own
  // target of 10 firings.
  rows: (start) => ({
    training_quizzes: [
      { id: sampleId('Workshop quiz'), workspace_id: halden, title: 'First week in the workshop', questions },
    ],
    onboarding_journeys: [
      {
        id: journey,
        workspace_id: halden,
        name: 'First week in the workshop',
        description: 'Who we are, and how we work around the kilns',
        template_kind: 'short',
        estimated_duration_hours: 1,
      },
    ],
    onboarding_steps: steps.map(([step_type, title, config], index) => ({
      id: sampleId(`Step ${title}`),
      workspace_id: halden,
      journey_id: journey,
      quiz_id: step_type === 'complete_quiz' ? sampleId('Workshop quiz') : null,
      step_type,
      title,
      config: config ? { ...config } : null,
      sort_order: index,
    })),
    employee_onboarding: [
      {
        id: sampleId('Journey of Ida'),
        workspace_id: halden,
        employee_id: ida,
        journey_id: journey,
        status: 'in_progress',
        started_at: start.at(-60, '09:00'),
        due_date: start.day(5),
      },
    ],
    employee_onboarding_progress: steps.slice(0, 2).map(([, title]) => ({
      id: sampleId(`Ida and ${title}`),
      workspace_id: halden,
      employee_id: ida,
      journey_id: journey,
      step_id: sampleId(`Step ${title}`),
      status: 'completed',
      time_seconds: 240,
      completed_at: start.at(-59, '10:00'),
    })),
    employee_goals: [
      {
        id: sampleId('Goal of Maya'),
        workspace_id: halden,
        employee_id: sampleId('Employee Maya Okafor'),
        title: 'Half as many cracked cups',
        description: 'Dry them slower, and note every crack with its glaze.',
        due_date: start.day(60),
      },
      {
        id: sampleId('Goal of Ida'),
        workspace_id: halden,
        employee_id: ida,
        title: 'Fires the large kiln alone',
        target_value: 10,
        unit: 'firings',
        due_date: start.day(90),
      },
    ],
    okr_key_results: [
      { title: 'Batches checked', target_value: 40, current_value: 26 },
      { title: 'Glazes with a drying time of their own', target_value: 8, current_value: 3 },
    ].map((result) => ({
      ...result,
      id: sampleId(result.title),
      workspace_id: halden,
      goal_id: sampleId('Goal of Maya'),
    })),
    buddy_assignments: [
      {
        id: sampleId('Buddy of Ida'),
        workspace_id: halden,
        new_hire_id: ida,
        buddy_id: sampleId('Employee Bilal Khan'),
      },
    ],
  }),
})
