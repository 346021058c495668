import {
  createConnector,
  createSection,
  createStickyNote,
  noteColors,
} from '~/modules/canvas/whiteboard/whiteboardElements'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { CanvasElement } from '~/shared/drawing/page/element'

export type BoardTemplate = {
  id: string
  name: Text
  description: Text
  /** With ids of their own, by which they name each other. */
  elements: () => CanvasElement[]
}

const [yellow = '', peach = '', green = '', blue = '', purple = ''] = noteColors.map(({ color }) => color)
const gap = 20
const head = 68
const note = { width: 220, height: 180 }
const write = ({ key, english }: Text) => translations.t(key, english)

/** A section with notes in rows. The first ones say what the others are for. */
function filledSection(
  id: string,
  place: { x: number; y: number; columns: number; rows: number },
  name: Text,
  color: string,
  words: Text[],
): CanvasElement[] {
  const { x, y, columns, rows } = place
  const width = columns * (note.width + gap) + gap
  const height = head + rows * (note.height + gap)
  const notes = words.map((line, index) => {
    const [column, row] = [index % columns, Math.floor(index / columns)]
    const [left, top] = [gap + column * (note.width + gap), head + row * (note.height + gap)]
    return { ...createStickyNote(`${id}-${index + 1}`, left, top, write(line), color), parentId: id }
  })
  return [createSection(id, { x, y, width, height }, write(name)), ...notes]
}

const join = (from: string, to: string): CanvasElement =>
  createConnector(`${from}-${to}`, { connectorFromId: from, connectorToId: to })

const oneWide = note.width + 2 * gap
const days = [
  text('editor:whiteboard.monday', 'Monday'),
  text('editor:whiteboard.tuesday', 'Tuesday'),
  text('editor:whiteboard.wednesday', 'Wednesday'),
  text('editor:whiteboard.thursday', 'Thursday'),
  text('editor:whiteboard.friday', 'Friday'),
]

const weeklyPlan = () => [
  ...days.flatMap((day, index) =>
    filledSection(
      `day-${index + 1}`,
      { x: index * (oneWide + gap), y: 0, columns: 1, rows: 3 },
      day,
      index === 4 ? green : yellow,
      index === 0
        ? [text('editor:whiteboard.mustHappen', 'What must happen this week')]
        : index === 4
          ? [text('editor:whiteboard.lookBack', 'Look back together')]
          : [],
    ),
  ),
  ...filledSection(
    'later',
    { x: 0, y: head + 3 * (note.height + gap) + 2 * gap, columns: 5, rows: 1 },
    text('editor:whiteboard.waiting', 'Waiting'),
    blue,
    [text('editor:whiteboard.waitsFor', 'What waits for somebody else')],
  ),
]

const retrospective = () => {
  const step = 2 * (note.width + gap) + gap + 3 * gap
  return [
    ...filledSection(
      'good',
      { x: 0, y: 0, columns: 2, rows: 2 },
      text('editor:whiteboard.wentWell', 'What went well'),
      green,
      [text('editor:whiteboard.proudOf', 'What are we proud of?'), text('editor:whiteboard.whoHelped', 'Who helped?')],
    ),
    ...filledSection(
      'hard',
      { x: step, y: 0, columns: 2, rows: 2 },
      text('editor:whiteboard.wasHard', 'What was hard'),
      peach,
      [text('editor:whiteboard.heldUp', 'What held us up?'), text('editor:whiteboard.surprised', 'What surprised us?')],
    ),
    ...filledSection(
      'next',
      { x: 2 * step, y: 0, columns: 2, rows: 2 },
      text('editor:whiteboard.tryNext', 'What we try next'),
      blue,
      [
        text('editor:whiteboard.oneChange', 'One thing that we change'),
        text('editor:whiteboard.whoWhen', 'Who does it, and by when?'),
      ],
    ),
    join('hard-2', 'next-1'),
    join('next-1', 'next-2'),
  ]
}

const ideaGrid = () => {
  const [wide, high] = [2 * (note.width + gap) + gap + 2 * gap, head + 2 * (note.height + gap) + 2 * gap]
  const place = (column: number, row: number) => ({ x: column * wide, y: row * high, columns: 2, rows: 2 })
  return [
    ...filledSection('now', place(0, 0), text('editor:whiteboard.doNow', 'Worth much, quickly done'), green, [
      text('editor:whiteboard.startHere', 'Start here'),
    ]),
    ...filledSection('plan', place(1, 0), text('editor:whiteboard.planIt', 'Worth much, takes time'), blue, [
      text('editor:whiteboard.planWell', 'Plan it well'),
    ]),
    ...filledSection(
      'between',
      place(0, 1),
      text('editor:whiteboard.inBetween', 'Worth little, quickly done'),
      yellow,
      [text('editor:whiteboard.whenTime', 'When there is time')],
    ),
    ...filledSection('leave', place(1, 1), text('editor:whiteboard.leaveIt', 'Worth little, takes time'), peach, [
      text('editor:whiteboard.letGo', 'Let it go'),
    ]),
  ]
}

const stages = [
  text('editor:whiteboard.discovers', 'Hears about us'),
  text('editor:whiteboard.compares', 'Compares'),
  text('editor:whiteboard.buys', 'Buys'),
  text('editor:whiteboard.uses', 'Uses it'),
  text('editor:whiteboard.recommends', 'Tells others'),
]
const questions = [
  { id: 'feels', name: text('editor:whiteboard.feels', 'How it feels'), color: purple },
  { id: 'better', name: text('editor:whiteboard.better', 'What we can do better'), color: green },
]

const customerJourney = () => {
  const rowHeight = head + note.height + gap + 2 * gap
  return [
    ...filledSection(
      'steps',
      { x: 0, y: 0, columns: 5, rows: 1 },
      text('editor:whiteboard.steps', 'What the customer does'),
      yellow,
      stages,
    ),
    ...questions.flatMap(({ id, name, color }, index) =>
      filledSection(id, { x: 0, y: (index + 1) * rowHeight, columns: 5, rows: 1 }, name, color, []),
    ),
    ...stages.slice(1).map((_, index) => join(`steps-${index + 1}`, `steps-${index + 2}`)),
  ]
}

/** What a board can begin with. */
export const boardTemplates: BoardTemplate[] = [
  {
    id: 'weekly-plan',
    name: text('editor:whiteboard.weeklyPlan', 'Weekly plan'),
    description: text('editor:whiteboard.weeklyPlanText', 'What happens on which day, and what waits'),
    elements: weeklyPlan,
  },
  {
    id: 'retrospective',
    name: text('editor:whiteboard.retrospective', 'Retrospective'),
    description: text('editor:whiteboard.retrospectiveText', 'Look back together and agree on what to try next'),
    elements: retrospective,
  },
  {
    id: 'idea-grid',
    name: text('editor:whiteboard.ideaGrid', 'Idea grid'),
    description: text('editor:whiteboard.ideaGridText', 'Sort ideas by what they bring and what they cost'),
    elements: ideaGrid,
  },
  {
    id: 'customer-journey',
    name: text('editor:whiteboard.customerJourney', 'Customer journey'),
    description: text(
      'editor:whiteboard.customerJourneyText',
      'Follow a customer from the first word to the next order',
    ),
    elements: customerJourney,
  },
]
